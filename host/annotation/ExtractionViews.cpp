#include "annotation/ExtractionViews.h"

#include <algorithm>

#include "annotation/SetStore.h"
#include "annotation/ViewPlanes.h"
#include "drafting/DraftingStore.h"
#include "geometry/Chain.h"
#include "geometry/ElementStore.h"

namespace host::zeq {
namespace {

constexpr ListKey ProfileElements{"Profile"};
constexpr Attribute<bool> OffsetProfile{"OffsetProfile"};

// None unless all are lines that make one open chain.
Points CornersOf(std::span<Feature* const> curves) {
  std::vector<Shape> lines;
  for (const Feature* curve : curves) {
    const std::optional<Shape> shape = ShapeOf(curve);
    if (!shape || !shape->Is(Shape::Kind::Line)) return {};
    lines.push_back(*shape);
  }
  const std::optional<Shape> chain = ChainOf(lines);
  if (!chain) return {};
  const Points corners = IsChain(*chain) ? chain->corners : chain->Boundary();
  return corners.front().DistanceTo(corners.back()) > QORGetDefaultTolerance().distance ? corners : Points();
}

bool RunsAlong(const QORMathVector& run, const QORMathVector& other) {
  return run.IsParallel(other) && run * other > 0;
}

void MoveOnto(Feature& view, const QORMathPlane& plane) {
  if (!QORMathTransformation(QORMathAxis(PlaneOfView(view)), QORMathAxis(plane)).IsIdentity()) MoveView(view, plane);
}

void FollowProfile(Feature& view) {
  std::vector<QORMathPlane> cuts = Profile{view.Get(OffsetProfile), view.Get(ProfileElements), {}}.Cuts();
  const Features components = view.Get(ComponentViews);
  if (cuts.empty() || cuts.size() != components.size()) return;
  if (view.Get(Inverted)) std::ranges::transform(cuts, cuts.begin(), SeenFromBehind);
  MoveOnto(view, cuts.front());
  for (std::size_t index = 0; index < cuts.size(); ++index) MoveOnto(*components[index], cuts[index]);
}

// A cut that holds annotations stays, as a plain section.
void TakeEmptyCutsAlong(Feature& view) {
  for (Feature* component : view.Get(ComponentViews))
    if (DrawingsIn(*component).empty()) component->Remove();
}

}  // namespace

const LateType ExtractionViewType{{.name = "QORZEQExtractionView",
                                   .base = &ViewType,
                                   .keys = {&ComponentViews, &ProfileElements, &OffsetProfile},
                                   .update = FollowProfile,
                                   .removing = TakeEmptyCutsAlong}};

Profile Profile::Of(Feature& sketch, bool isOffset) {
  Profile profile{isOffset, {&sketch}, {}};
  for (Feature* element : sketch.Items(maker::Elements))
    if (element->Get(element::Geometry).Dimension() == 1) profile.elements.push_back(element);
  return profile;
}

std::vector<QORMathPlane> Profile::Cuts() const {
  const std::optional<Shape> sketch = elements.empty() ? std::nullopt : ShapeOf(elements.front());
  const Points corners = sketch ? CornersOf(std::span(elements).subspan(1)) : Points();
  std::vector<QORMathPlane> cuts;
  QORMathVector before;
  for (std::size_t end = 1; end < corners.size(); ++end) {
    const QORMathVector run = corners[end] - corners[end - 1], first = corners[1] - corners[0];
    const bool isStep = isOffset && !RunsAlong(run, first);
    if (isStep && (!run.IsOrthogonal(first) || end + 1 == corners.size())) return {};
    if (!isStep && !RunsAlong(run, before))
      cuts.push_back(placement * QORMathPlane(corners[end - 1], run, sketch->Direction()));
    before = run;
  }
  return cuts;
}

Feature* CreateExtractionView(Feature& set, const Profile& profile, int kind) {
  const std::vector<QORMathPlane> cuts = profile.Cuts();
  if (cuts.empty()) return nullptr;
  Feature& view = Feature::Create(*set.Document(), ExtractionViewType);
  view.NameAfter(profile.isOffset ? "OffsetSection" : "AlignedSection");
  view.Set(DraftingView, &CreateDraftingView(*set.Document(), cuts.front(), kind));
  view.Set(ViewKind, kind);
  view.Set(OffsetProfile, profile.isOffset);
  if (profile.elements.front()->Document() == set.Document()) view.Set(ProfileElements, profile.elements);
  // They come first in the set, so that a new annotation goes into one of them.
  for (const QORMathPlane& cut : cuts) view.Append(ComponentViews, &CreateView(set, cut, kind));
  set.Append(Views, &view);
  view.Announce(Change::Created);
  return &view;
}

void InvertExtractionView(Feature& view) {
  view.Set(Inverted, !view.Get(Inverted));
  InvertView(view);
  for (Feature* component : view.Get(ComponentViews)) InvertView(*component);
}

Feature* ViewToDrawIn(Feature* view) {
  return view && !view->Items(ComponentViews).empty() ? view->Items(ComponentViews).front() : view;
}

}  // namespace host::zeq
