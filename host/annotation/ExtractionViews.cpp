/*
 * Keeps a view that is made of several section views in step with the sketched profile it was cut
 * along. A Profile turns a sketch and its curves into cutting planes, and CreateExtractionView
 * makes one component view for each. On update, FollowProfile reads the profile again and compares
 * its cuts with those stored at the last update: with an equal number the components move,
 * otherwise CutAnew matches them up afresh. Components and stored cuts are paired by index, so
 * both lists must change together.
 */
#include "annotation/ExtractionViews.h"

#include <algorithm>
#include <ranges>

#include "annotation/CaptureContents.h"
#include "annotation/SetStore.h"
#include "annotation/ViewPlanes.h"
#include "drafting/DraftingStore.h"
#include "drafting/LayView.h"
#include "geometry/Chain.h"
#include "geometry/ProductStore.h"
#include "geometry/Sketch.h"
#include "geometry/SketchStore.h"

namespace host::zeq {
namespace {

using Planes = std::vector<QORMathPlane>;

// The sketch comes first, its curves after it; Cuts relies on that order.
constexpr ListKey ProfileElements{"Profile"};
constexpr Attribute<Planes> CutsSeen{"Cuts"};  // one for each component view
constexpr Attribute<bool> OffsetProfile{"OffsetProfile"};
constexpr Attribute<bool> ReversedProfile{"ReversedProfile"};

// The corners of lines that make one open chain; none for any other curves.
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
  // Ends within the default tolerance of each other count as closed, which leaves no corners and
  // so no cuts.
  return corners.front().DistanceTo(corners.back()) > QORGetDefaultTolerance().distance ? corners : Points();
}

// Parallel alone isn't enough: (1,0,0) and (-2,0,0) are parallel, but their product is -2. A zero
// vector runs along nothing, as its product is 0.
bool RunsAlong(const QORMathVector& run, const QORMathVector& other) {
  return run.IsParallel(other) && run * other > 0;
}

void MoveOnto(Feature& view, const QORMathPlane& plane) {
  if (!QORMathTransformation(QORMathAxis(PlaneOfView(view)), QORMathAxis(plane)).IsIdentity())
    TakeViewAlong(view, plane);
}

bool IsBeingDrawn(Feature& sketch) {
  return Is<QORI2DWFFactory>(sketch.Is(ConnectorType) ? sketch.Get(connector::Element) : &sketch);
}

// The whole sketch that a sketch or curve belongs to, as it is now; behind a connector, in that instance.
Profile ProfileAround(Feature* element, bool isOffset) {
  Feature* instance = element ? element->Get(connector::Instance) : nullptr;
  // Whatever doesn't lead to a sketch gives an empty profile. That has no cuts, which is where the
  // callers give up.
  Feature* sketch = Feature::Of(MakerOf(instance ? element->Get(connector::Element) : element), SketchType);
  if (!sketch) return {};
  sketch->Update();
  const Profile profile = Profile::Of(*sketch, isOffset);
  return instance ? profile.In(*instance) : profile;
}

// For each cut a view that lies in its plane, or null. None is given twice.
Features ViewsInPlanesOf(const Planes& cuts, Features views) {
  Features found;
  for (const QORMathPlane& cut : cuts) {
    const auto view = std::ranges::find_if(views, [&](const Feature* each) {
      return AreCoplanar(Shape::Disc(PlaneOfView(*each), 0), Shape::Disc(cut, 0));
    });
    // The pointer is copied before the erase makes the iterator invalid. For a cut without a view
    // it is null, and nothing is erased.
    found.push_back(view == views.end() ? nullptr : *view);
    std::erase(views, found.back());
  }
  return found;
}

// Compares cuts at the same position only. The normals count too: a single line gives the same
// plane from either end, and only the normal tells the two directions apart.
int CountCutsKept(const Planes& cuts, const Planes& seen) {
  int kept = 0;
  for (std::size_t index = 0; index < std::min(cuts.size(), seen.size()); ++index)
    kept += AreCoplanar(Shape::Disc(cuts[index], 0), Shape::Disc(seen[index], 0)) &&
            cuts[index].GetNormal() * seen[index].GetNormal() > 0;
  return kept;
}

// The order of its lines tells at which end a profile begins. When some lines were drawn anew, the profile still begins
// where the cuts that are left say.
Profile InOrderOf(const Feature& view, Profile profile) {
  profile.isReversed = view.Get(ReversedProfile);
  // With the same elements in the same order the stored direction holds. Otherwise both directions
  // are tried, and the stored one gives way only if the other keeps more cuts; a tie leaves it.
  if (profile.elements == view.Get(ProfileElements)) return profile;
  Profile other = profile;
  other.isReversed = !profile.isReversed;
  const Planes seen = view.Get(CutsSeen);
  return CountCutsKept(other.Cuts(), seen) > CountCutsKept(profile.Cuts(), seen) ? other : profile;
}

// A view that holds annotations stays, as a plain section.
void RemoveIfEmpty(Feature& component) {
  if (DrawingsIn(component).empty()) component.Remove();
}

// The views of cuts that are still there stay as they are. New ones are seen from the same side.
void CutAnew(Feature& view, const Planes& cuts) {
  Feature& set = *view.Father();
  const Features former = view.Get(ComponentViews);
  Features components = ViewsInPlanesOf(cuts, former);
  const auto faces = [](const Feature& component, const QORMathPlane& cut) {
    return PlaneOfView(component).GetNormal() * cut.GetNormal() > 0;
  };
  // This still needs the former cuts, at least one of them. The side of the view itself is only
  // the first guess: each component that stays overrides it, so the last of them decides for the
  // new ones.
  bool isFromFront = faces(view, view.Get(CutsSeen).front());
  for (std::size_t index = 0; index < cuts.size(); ++index)
    if (components[index]) isFromFront = faces(*components[index], cuts[index]);
  for (std::size_t index = 0; index < cuts.size(); ++index)
    if (!components[index])
      components[index] = &CreateView(set, isFromFront ? cuts[index] : SeenFromBehind(cuts[index]), view.Get(ViewKind));

  view.Set(ComponentViews, components);
  // Puts the view behind the components again, the order that CreateExtractionView sets up.
  set.Erase(Views, &view);
  set.Append(Views, &view);
  for (Feature* component : former) {
    if (std::ranges::count(components, component)) continue;
    // Has to happen before the component can be removed. One that stays for its annotations also
    // stops being active, as it no longer belongs to this view.
    if (set.Get(ActiveView) == component) set.Set(ActiveView, components.front());
    RemoveIfEmpty(*component);
  }
}

// Each view moves as its cut has moved, so the side from which it is seen survives. Nothing follows a sketch that is
// still being drawn, or that is no profile.
void FollowProfile(Feature& view) {
  if (view.Items(ProfileElements).empty() || !view.Father()) return;
  const Profile profile = InOrderOf(view, ProfileAround(view.Items(ProfileElements).front(), view.Get(OffsetProfile)));
  const Planes cuts = profile.Cuts(), seen = view.Get(CutsSeen);
  // The test for cuts must come first, since a profile without elements has no front.
  if (cuts.empty() || IsBeingDrawn(*profile.elements.front())) return;
  const Features components = view.Get(ComponentViews);
  // With an equal number, each component makes the movement from its stored cut to the new one: if
  // the cut shifts by 5, the component shifts by 5 from where it is, and one seen from behind
  // stays so.
  if (cuts.size() != components.size())
    CutAnew(view, cuts);
  else
    for (std::size_t index = 0; index < cuts.size(); ++index)
      MoveOnto(*components[index], QORMathTransformation(QORMathAxis(seen[index]), QORMathAxis(cuts[index])) *
                                       PlaneOfView(*components[index]));
  // Comes after the components have settled, as the view lies in the plane of the first.
  MoveOnto(view, PlaneOfView(*view.Items(ComponentViews).front()));
  view.Set(ProfileElements, profile.elements);
  view.Set(ReversedProfile, profile.isReversed);
  // Replaced last, because the steps above measure from the former cuts.
  view.Set(CutsSeen, cuts);
}

void TakeEmptyCutsAlong(Feature& view) {
  for (Feature* component : view.Get(ComponentViews)) RemoveIfEmpty(*component);
}

}  // namespace

const LateType ExtractionViewType{
    {.name = "QORZEQExtractionView",
     .base = &ViewType,
     .keys = {&ComponentViews, &ProfileElements, &CutsSeen, &OffsetProfile, &ReversedProfile},
     .update = FollowProfile,
     .removing = TakeEmptyCutsAlong}};

Profile Profile::Of(Feature& sketch, bool isOffset) {
  Profile profile{isOffset, {&sketch}};
  // Only curves have dimension 1, so points in the sketch don't get into the chain.
  for (Feature* element : sketch.Items(maker::Elements))
    if (element->Get(element::Geometry).Dimension() == 1) profile.elements.push_back(element);
  return profile;
}

// The sketch is replaced as well as its curves, so that the cuts come out where the instance is
// placed.
Profile Profile::In(Feature& instance) const {
  Profile profile = *this;
  for (Feature*& element : profile.elements) element = &ConnectorOf(*element, instance);
  return profile;
}

// Each cut contains its line and the direction of the sketch. Take the corners (0,0), (10,0),
// (10,5), (20,5): an aligned profile gives three cuts, an offset one two, at (0,0) and (10,5),
// since the middle line is only a step between them.
std::vector<QORMathPlane> Profile::Cuts() const {
  const std::optional<Shape> sketch = elements.empty() ? std::nullopt : ShapeOf(elements.front());
  Points corners = sketch ? CornersOf(std::span(elements).subspan(1)) : Points();
  if (isReversed) std::ranges::reverse(corners);
  std::vector<QORMathPlane> cuts;
  QORMathVector before;
  for (std::size_t end = 1; end < corners.size(); ++end) {
    const QORMathVector run = corners[end] - corners[end - 1], first = corners[1] - corners[0];
    const bool isStep = isOffset && !RunsAlong(run, first);
    // A step must be square to the first line and can't be the last line. One wrong step voids the
    // whole profile: a line that runs back against the first counts as a step too, and isn't
    // square to it.
    if (isStep && (!run.IsOrthogonal(first) || end + 1 == corners.size())) return {};
    // A line that goes straight on from the one before lies in the same plane and adds no cut.
    if (!isStep && !RunsAlong(run, before)) cuts.emplace_back(corners[end - 1], run, sketch->Direction());
    before = run;
  }
  return cuts;
}

Feature* CreateExtractionView(Feature& set, const Profile& profile, int kind) {
  const std::vector<QORMathPlane> cuts = profile.Cuts();
  // Tested before anything is created, so a null result leaves the set unchanged.
  if (cuts.empty()) return nullptr;
  Feature& view = Feature::Create(*set.Document(), ExtractionViewType);
  view.NameAfter(profile.isOffset ? "OffsetSection" : "AlignedSection");
  view.Set(DraftingView, &CreateDraftingView(*set.Document(), cuts.front(), kind));
  view.Set(ViewKind, kind);
  view.Set(OffsetProfile, profile.isOffset);
  view.Set(CutsSeen, cuts);
  view.Set(ProfileElements, profile.elements);
  // The cuts come first in the set, so that a new annotation goes into one of them.
  for (const QORMathPlane& cut : cuts) view.Append(ComponentViews, &CreateView(set, cut, kind));
  set.Append(Views, &view);
  // Announced only when its keys are filled and it is in the set, so whoever hears of it finds it
  // complete.
  view.Announce(Change::Created);
  JoinCaptureInWork(view);
  return &view;
}

// False also for a copied view for which SettleCopiedExtractionView found no profile.
bool FollowsProfile(const Feature& view) { return !view.Items(ProfileElements).empty(); }

void SettleCopiedExtractionView(Feature& view) {
  const Features copied = view.Get(ProfileElements), components = view.Get(ComponentViews);
  // Cleared first, so that a view for which no profile fits is left with none, and FollowProfile
  // then leaves it alone.
  view.Set(ProfileElements, {});
  for (Feature* element : copied | std::views::reverse) {
    const Profile profile = ProfileAround(element, view.Get(OffsetProfile));
    const Planes cuts = profile.Cuts();
    const Features ordered = ViewsInPlanesOf(cuts, components);
    // Each cut must have found a component and each component a cut. Three cuts over two
    // components leave a null in the list, and the profile is passed over.
    if (cuts.empty() || !std::ranges::is_permutation(ordered, components)) continue;
    view.Set(ComponentViews, ordered);
    view.Set(ProfileElements, profile.elements);
    // The cuts were computed in the forward direction and the components sorted to match, so a
    // reversal from the original no longer applies.
    view.Set(ReversedProfile, false);
    view.Set(CutsSeen, cuts);
    return;
  }
}

// All have to turn together: FollowProfile lays the view onto its first component and would undo a
// turn of the view alone. The stored cuts stay, as they only measure movement.
void InvertExtractionView(Feature& view) {
  InvertView(view);
  for (Feature* component : view.Get(ComponentViews)) InvertView(*component);
}

// An extraction view passes the drawing on to its first component; any other view, or null, comes
// back as it is.
Feature* ViewToDrawIn(Feature* view) {
  return view && !view->Items(ComponentViews).empty() ? view->Items(ComponentViews).front() : view;
}

}  // namespace host::zeq
