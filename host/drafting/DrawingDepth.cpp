#include "drafting/DrawingDepth.h"

#include <algorithm>

#include "drafting/DimensionDrawingStore.h"
#include "drafting/DraftingView.h"
#include "drafting/GuidingLink.h"
#include "drafting/LeaderStore.h"
#include "drafting/LinkTargetInView.h"
#include "drafting/Masters.h"
#include "drafting/ShowerKeys.h"
#include "drafting/SizePlace.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// Nothing when the geometry reaches the plane.
std::optional<double> DepthToReachTarget(const Feature& link, const QORMathPlane& plane) {
  const LinkTargetInView target(link);
  if (!target.Resolves() || !link.Get(LinkTarget)->Is(TTRSType)) return std::nullopt;
  const HeldPoint held = target.Held();
  return target.Reaches(plane, held) ? std::nullopt : std::optional(target.DepthOf(held));
}

// The depth that the annotation was given last, which isn't always the one that it has taken since.
double GivenDepthOf(const Feature& drawing) {
  const Feature* annotation = ShownBy(drawing);
  const double present = annotation ? annotation->Get(shower::Depth) : 0;
  return present == drawing.Get(TakenDepth) ? drawing.Get(GivenDepth) : present;
}

}  // namespace

bool IsSection(const Feature& draftingView) {
  const int kind = draftingView.Get(DraftingViewKind);
  return kind == QORZEQSectionView || kind == QORZEQSectionCutView;
}

double DepthShown(const Feature& drawing, double depth) {
  const Feature* view = drawing.Father();
  if (!view || !IsSection(*view) || !drawing.Is(DimensionDrawingType)) return depth;
  return view->Get(DraftingViewKind) == QORZEQSectionCutView ? 0 : std::min(depth, 0.0);
}

std::optional<double> DepthToReachHold(const Feature& drawing, const QORMathPlane& plane) {
  if (drawing.Is(DimensionDrawingType)) return DepthToReachFigure(drawing, plane);
  const Feature* guide = GuidingLinkOf(drawing);
  return guide ? DepthToReachTarget(*guide, plane) : std::nullopt;
}

double DepthWhereMet(const Feature& drawing, const LinkTargetInView& target, const HeldPoint& held) {
  const double given = GivenDepthOf(drawing);
  return target.Reaches(drawing.Father()->Get(DraftingPlane).AtDepth(given), held) ? given : target.DepthOf(held);
}

void MeetHold(Feature& drawing) {
  Feature* annotation = LinkToMaster(drawing) ? nullptr : ShownBy(drawing);
  const std::optional<double> depth = DepthToReachHold(drawing, PlaneOfDrawing(drawing));
  if (annotation && depth) SetDepthWithSlaves(*annotation, *depth);
}

void KeepInReach(Feature& drawing, double formerDepthOfHold) {
  Feature* annotation = drawing.Father() && !LinkToMaster(drawing) ? ShownBy(drawing) : nullptr;
  if (!annotation) return;
  const double present = annotation->Get(shower::Depth);
  if (present != drawing.Get(TakenDepth)) {
    drawing.Set(GivenDepth, present);
    drawing.Set(GivenOffset, present - formerDepthOfHold);
  }
  const double given = drawing.Get(GivenDepth);
  const std::optional<double> beside = DepthToReachHold(drawing, drawing.Father()->Get(DraftingPlane).AtDepth(given));
  const double taken = beside ? *beside + drawing.Get(GivenOffset) : given;
  drawing.Set(TakenDepth, taken);
  if (taken != present) SetDepthWithSlaves(*annotation, taken);
}

void ReverseDepth(Feature& drawing) {
  for (Feature* link : AllLinksOf(drawing)) ReverseHeldDepth(*link);
  for (const auto* key : {&GivenDepth, &GivenOffset, &TakenDepth})
    if (drawing.Find(*key)) drawing.Set(*key, 0 - drawing.Get(*key));
  if (drawing.Find(LastReach)) drawing.Set(LastReach, drawing.Get(LastReach).FromBehind());
  if (Feature* annotation = ShownBy(drawing)) annotation->Set(shower::Depth, 0 - annotation->Get(shower::Depth));
}

}  // namespace host
