#include "annotation/ViewTransfer.h"

#include <algorithm>

#include "annotation/CountedFeatures.h"
#include "annotation/Datums.h"
#include "annotation/ToleranceStore.h"
#include "annotation/ToleranceZoneStore.h"
#include "annotation/ViewPlanes.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/Drawing.h"
#include "drafting/DrawingDepth.h"
#include "drafting/FindPlace.h"
#include "drafting/GuidingLink.h"
#include "drafting/LayView.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"

namespace host::zeq {
namespace {

// Where the arrow of the drawing ends when it holds on nothing.
std::optional<QORMathPoint> FreeEndOf(const Feature& drawing) {
  const Features leaders = drawing.Get(LeadersOf);
  if (leaders.empty() || GuidingLinkOf(drawing)) return std::nullopt;
  return PlaneOfDrawing(drawing).To3D(leaders.front()->Get(LeaderPoints).front());
}

// The depth that the annotation had in another view may leave it in the air, and says nothing in a view that looks
// another way. In a section, the annotation lies in the plane of the cut.
void SettleInDepth(Feature& annotation, const Feature& view, const QORMathPlane& formerPlane,
                   const std::optional<QORMathPoint>& freeEnd) {
  Feature& drawing = *annotation.Get(Drawing);
  if (const Feature* master = MasterOf(annotation)) return SetDepthWithSlaves(annotation, master->Get(Depth));
  const double former = annotation.Get(Depth);
  const QORMathPlane plane = PlaneOfView(view);
  const bool keepsDepth = !IsSection(*drawing.Father()) && plane.GetNormal().IsParallel(formerPlane.GetNormal());
  const double wanted = keepsDepth ? former : 0;
  const std::optional<double> reaching =
      freeEnd ? plane.DepthOf(*freeEnd) : DepthToReachHold(drawing, plane.AtDepth(wanted));
  const double depth = DepthShown(drawing, reaching.value_or(wanted));
  if (depth == former) return;
  SetDepthWithSlaves(annotation, depth);
  SettleLinks(drawing);
}

bool MayGo(Feature& annotation, const Feature& view) {
  Feature* drawing = annotation.Get(Drawing);
  return drawing && annotation.Father() == view.Father() && !IsBoundElsewhere(annotation, view) &&
         !HangsOutside(annotation, view) && !IsUnreadableIn(annotation, view);
}

// Whether the view shows the size of a dimension, and whether as a circle.
std::pair<bool, bool> LookOf(const Feature& drawing) {
  return {drawing.Is(DimensionDrawingType) && DepthForDimension(drawing), ShowsCircle(drawing)};
}

// The place that the user has given a dimension says nothing in a view where the dimension looks different.
void FindPlaceAnew(const Feature& annotation, bool looksOtherwise) {
  Feature& drawing = *annotation.Get(Drawing);
  if (drawing.Is(DimensionDrawingType) && looksOtherwise) drawing.Set(PutByHand, false);
  FindPlace(drawing);
}

// The master beside which the annotation stands. The annotation may point at the lines of other sizes, too.
const Feature* MasterBeside(const Feature& annotation) {
  const Feature* link = OwnLinkToMaster(*annotation.Get(Drawing));
  return link ? MasterBehind(*link) : nullptr;
}

// Arrows to the lines of sizes that stay in another view end on the annotation's own features from now on.
template <class Condition>
void LeaveLines(const Feature& annotation, Condition staysElsewhere) {
  const Feature* beside = MasterBeside(annotation);
  Feature* support = WithoutDirection(MainSupportOf(annotation));
  if (!beside || !support) return;
  for (Feature* leader : annotation.Get(Drawing)->Get(LeadersOf)) {
    const Feature *link = LinkOf(*leader), *master = link ? MasterBehind(*link) : nullptr;
    if (master && master != beside && staysElsewhere(master))
      MakeLink(*leader, PositionLinkType, *support, QORAnchorOwnPoint, HeldPointOf(*link));
  }
}

// Moves the annotation into the view, and adds its slaves to the annotations that have to go there.
void Transfer(Feature& annotation, Feature& view, Features& wanted) {
  if (ViewOf(annotation) == &view || !MayGo(annotation, view)) return;
  Feature& drawing = *annotation.Get(Drawing);
  LeaveLines(annotation, [](const Feature*) { return true; });
  for (const Feature* slave : SlavesOf(annotation))
    LeaveLines(*slave, [&](const Feature* master) { return master == &drawing; });
  const std::optional<QORMathPoint> freeEnd = FreeEndOf(drawing);
  const QORMathPlane formerPlane = PlaneOfDrawing(drawing);
  const auto formerLook = LookOf(drawing);
  // Features that lie side by side in one view may lie behind each other in the next.
  const bool looksAnotherWay = !PlaneOfView(view).GetNormal().IsParallel(formerPlane.GetNormal());
  if (looksAnotherWay) RemoveArrowsToEachFeature(drawing);
  view.Get(DraftingView)->Append(DrawingsOfView, &drawing);
  SeeAnew(drawing, formerPlane);
  drawing.Update();
  SettleInDepth(annotation, view, formerPlane, freeEnd);
  if (looksAnotherWay) PointAgainAtEachFeature(annotation);
  FindPlaceAnew(annotation, LookOf(drawing) != formerLook);
  if (annotation.Is(ToleranceType)) CarryProjectedZone(annotation, *view.Get(DraftingView));
  annotation.Announce(Change::Modified);
  std::ranges::copy_if(SlavesOf(annotation), std::back_inserter(wanted),
                       [&](const Feature* slave) { return !MasterBeside(*slave) || MasterBeside(*slave) == &drawing; });
}

}  // namespace

bool IsBoundElsewhere(const Feature& annotation, const Feature& view) {
  return ViewOf(annotation) != &view && !(annotation.Get(Permissions) & MayTransfer);
}

bool IsUnreadableIn(const Feature& annotation, const Feature& view) {
  const Feature* drawing = annotation.Get(Drawing);
  const auto figure = drawing && drawing->Is(DimensionDrawingType) ? FigureOf(*drawing) : std::nullopt;
  return figure && !figure->Suits(PlaneOfView(view).GetNormal());
}

bool HangsOutside(const Feature& annotation, const Feature& view) {
  const Feature* drawing = annotation.Get(Drawing);
  const Feature* link = drawing ? LinkToMaster(*drawing) : nullptr;
  return link && MasterBehind(*link)->Father() != view.Get(DraftingView);
}

bool TransferToView(const Features& annotations, Feature& view) {
  if (!view.Get(DraftingView)) return false;
  Features wanted = annotations;
  for (std::size_t next = 0; next < wanted.size(); ++next) Transfer(*wanted[next], view, wanted);
  return std::ranges::all_of(wanted, [&](const Feature* each) { return ViewOf(*each) == &view; });
}

}  // namespace host::zeq
