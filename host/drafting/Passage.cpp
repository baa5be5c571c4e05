/*
 * Carries the drawings of a view from its former plane to a new one. A Passage is made while the
 * former plane is still set: it sorts masters before what stands on them and records the plane and
 * the hold of each drawing. Once the new plane is set, Arrive or ArriveWithSupport lands them in
 * that order, either carried through space or kept to what they hold on. LayView runs this
 * sequence, moves the sketches too if the planes are parallel, and otherwise notes dimensions in
 * the session, to be placed after the update.
 */
#include "drafting/Passage.h"

#include <algorithm>
#include <map>
#include <ranges>

#include "component/Session.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DrawingDepth.h"
#include "drafting/FindPlace.h"
#include "drafting/Hook.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/SizePlace.h"
#include "drafting/Stand.h"
#include "drafting/Standoff.h"
#include "drafting/SymbolOnSurface.h"
#include "geometry/Motion.h"
#include "geometry/SketchStore.h"
#include "model/Settling.h"

namespace host {
namespace {

// Counts up the chain of masters: if A stands on B and B on C, C gives 0, B gives 1 and A gives 2.
// The chain must not run in a circle, or the recursion would not end.
int CountMastersOf(const Feature& drawing) {
  const Feature* link = LinkToMaster(drawing);
  return link ? 1 + CountMastersOf(*MasterBehind(*link)) : 0;
}

// The bends of its leaders, and their ends as far as these hold on nothing.
template <class Carry>
void CarryFreePoints(Feature& drawing, Carry carry) {
  CarryLeaders(drawing, carry);
  // Leader points are numbered from 1 here, so the front one is the end of the arrow. A leader
  // with a link is passed over, as its end belongs to that link.
  for (Feature* leader : AllLeadersOf(drawing))
    if (!LinkOf(*leader)) SetLeaderPoint(*leader, 1, carry(leader->Get(LeaderPoints).front()));
}

void MoveWithFreeEnds(Feature& drawing, const QORMathVector2D& move) {
  drawing.Set(DrawingPosition, drawing.Get(DrawingPosition) + move);
  CarryFreePoints(drawing, [&](const QORMathPoint2D& point) { return point + move; });
}

bool FollowsByItself(const Feature& drawing) {
  const Feature* link = LinkOf(drawing, PositionLinkType);
  return link && link->Get(LinkFollows) && !drawing.Is(DimensionDrawingType);
}

// Compares the up directions only: a quarter turn makes them differ by about 1.41, while a plane
// seen from behind keeps its up and gives 0.
bool TurnsInItself(const QORMathPlane& former, const QORMathPlane& plane) {
  return (former.GetSecondDirection() - plane.GetSecondDirection()).Norm() > QORFunctionEpsg();
}

// The value of the dimension may reach further beyond the line now, or less far.
void MeetLine(Feature& drawing, const QORMathPoint2D& hook) {
  // The drawing must have a position link. If the hook is at (10, 3) and the link, held there,
  // gives (10, 5), the drawing moves by (0, 2).
  Feature& link = *LinkOf(drawing, PositionLinkType);
  HoldLinkAt(link, hook);
  MoveDrawing(drawing, HeldPointOf(link) - hook);
}

// What takes its angle from geometry keeps it to that; the user reads all else along the plane.
void CarryInSpace(Feature& drawing, const QORMathPlane& former, const QORMathPlane& plane) {
  const bool isReversed = former.GetNormal() * plane.GetNormal() < 0;
  const auto carried = [&](const auto& place) { return plane.To2D(former.To3D(place)); };
  // From behind, a text along (1, 0) is carried to (-1, 0) and would run backwards; the factor -1
  // makes it (1, 0) again. A text at 30 degrees comes out at -30, which agrees with the change of
  // sign of the angle below.
  const QORMathVector2D along = carried(DirectionOfDrawing(drawing)) * (isReversed ? -1 : 1);
  const auto hook = HookOf(drawing);
  // The stand and its pivot are taken before the angle and the side of reading change, so that
  // they describe the drawing as it stood in the former plane.
  const Stand stand(drawing, hook.value_or(drawing.Get(DrawingPosition)));
  const QORMathPoint2D pivot = carried(stand.Pivot());
  if (isReversed) {
    drawing.Set(ReadFromBehind, !drawing.Get(ReadFromBehind));
    drawing.Set(DrawingAngle, 0 - drawing.Get(DrawingAngle));
  }
  // Only an angle taken from geometry is worked out from the carried direction. One linked to a
  // master is left to that master, and an angle without a link keeps its value, but for the sign.
  if (const Feature* link = AngleLinkOf(drawing); link && !MasterBehind(*link))
    drawing.Set(DrawingAngle, QORMathVector2D(1, 0).GetAngleTo(along) * QORRadianToDegree);
  if (hook)
    stand.Take(carried(*hook), {carried(QORMathVector2D(1, 0)), carried(QORMathVector2D(0, 1))});
  else
    stand.PutPivotAt(pivot);

  for (Feature* leader : AllLeadersOf(drawing)) {
    // With a hook, only the front point is still to be carried; without one, all points are.
    Points2D points = leader->Get(LeaderPoints);
    // `Take` has carried the bends.
    std::transform(points.begin(), hook ? points.begin() + 1 : points.end(), points.begin(), carried);
    leader->Set(LeaderPoints, points);
    // The outline of another drawing has been turned round.
    if (Feature* link = isReversed ? LinkOf(*leader) : nullptr; link && MasterBehind(*link))
      HoldLinkAt(*link, points.front());
  }
  if (hook && StandsInLine(drawing)) MeetLine(drawing, carried(*hook));
}

// For parallel planes only. The elements keep their place in space, so their flat geometry has to
// change by the opposite of what the plane does.
void CarrySketches(const Feature& view, const QORMathPlane& former) {
  const QORMathPlane plane = view.Get(DraftingPlane);
  const bool isReversed = former.GetNormal() * plane.GetNormal() < 0;
  QORMathPlane turned = isReversed ? SeenFromBehind(plane) : plane;
  // Drops the distance between the two planes, so that the motion stays within the sheet and the
  // flat geometry remains flat.
  turned.SetOrigin(former.Project(plane.GetOrigin()));
  const QORMathAxis paper;
  // Leads from the coordinates of the former plane to those of the turned one. If the view now
  // looks from behind about the same origin, the turned plane equals the former one and this does
  // nothing; the mirror alone then takes (3, 2) to (-3, 2).
  Motion motion{QORMathTransformation(QORMathAxis(turned), paper) * QORMathTransformation(paper, QORMathAxis(former))};
  if (isReversed) motion.mirror = QORMathPlane(QORMathO, QORMathI);
  for (Feature* sketch : view.Items(SketchesOfView)) {
    for (Feature* element : sketch->Items(maker::Elements))
      element->Set(sketch::Flat, motion(element->Get(sketch::Flat)));
    // The sketch takes its new plane after the flat geometry has changed and before its elements
    // update, so that they update against both.
    PlaceSketch(*sketch, plane);
    for (Feature* element : sketch->Get(maker::Elements)) element->Update();
  }
}

bool IsToBePlacedAnew(const Feature& drawing) {
  return drawing.Is(DimensionDrawingType) && !drawing.Get(PutByHand) && !LinkToMaster(drawing) &&
         DepthForDimension(drawing);
}

// By their numbers: their view was laid elsewhere.
struct DimensionsToPlace : std::map<unsigned, QORHandle<Feature>> {};

// Everything else makes way for them after that, and the view lists all in the same order.
void PlaceWhereLaid() {
  std::map<unsigned, Features> ofViews;
  // The exchange empties the list in the session first, so a dimension noted from here on waits
  // for the next run. One that has no father by now is skipped.
  for (const auto& [number, dimension] : std::exchange(InSession<DimensionsToPlace>(), {}))
    if (const Feature* view = dimension->Father()) ofViews[view->Number()].push_back(&*dimension);
  for (const Features& dimensions : ofViews | std::views::values) {
    Feature& view = *dimensions.front()->Father();
    const Features drawings = view.Get(DrawingsOfView);
    // All dimensions of the view go beside their figures before places are sought for them
    // together, so none is weighed against another's old place.
    for (Feature* each : dimensions) PutBesideFigure(*each);
    FindPlaces(dimensions);
    view.Set(DrawingsOfView, drawings);
  }
}

// Without a guiding link the support gives the direction, with one its target does. On a master
// the result is zero, by which Hold knows that there is no standoff to keep.
QORMathVector2D WayOffHold(const Feature& drawing, const QORMathPoint2D& point) {
  const Feature* guide = GuidingLinkOf(drawing);
  if (!guide) return WayOffSupport(drawing, point);
  return MasterBehind(*guide) ? QORMathVector2D() : WayOffTarget(*guide);
}

}  // namespace

Passage::Hold::Hold(const Feature& drawing) {
  // Without a guiding link the depth stays 0, and the point is where the arrow ends or, without an
  // arrow, the position of the drawing.
  if (const Feature* guide = GuidingLinkOf(drawing)) {
    point = HeldPointOf(*guide);
    depth = HeldDepthOf(*guide);
  } else {
    point = HookOf(drawing).value_or(drawing.Get(DrawingPosition));
  }
  if (drawing.Is(DimensionDrawingType)) return;
  outward = WayOffHold(drawing, point);
  if (outward.Norm() > 0) standoff.emplace(drawing, point, outward);
}

// A link knows where its target is now. A point without one is taken as fixed in space and read
// again in the new plane.
QORMathPoint2D Passage::PointNow(const Passenger& each, const QORMathPlane& plane) {
  if (const Feature* guide = GuidingLinkOf(*each.drawing)) return HeldPointOf(*guide);
  return plane.To2D(each.plane.To3D(each.hold.point));
}

Passage::Passage(const Features& drawings) {
  Features mastersFirst = drawings;
  std::ranges::stable_sort(mastersFirst, {}, [](const Feature* each) { return CountMastersOf(*each); });
  // All links to masters are followed before anything is recorded; otherwise a hold could be noted
  // at a place that its master has already left.
  for (Feature* drawing : mastersFirst)
    if (OwnLinkToMaster(*drawing)) FollowLinks(*drawing);
  for (Feature* drawing : mastersFirst)
    passengers_.push_back({drawing, PlaneOfDrawing(*drawing), Hold(*drawing), IsReadWithMaster(*drawing)});
}

void Passage::Arrive() {
  for (const Passenger& each : passengers_) Land(each, false);
}

void Passage::ArriveWithSupport() {
  for (const Passenger& each : passengers_) Land(each, true);
}

void Passage::Land(const Passenger& each, bool withSupport) {
  Feature& drawing = *each.drawing;
  const QORMathPlane plane = drawing.Father()->Get(DraftingPlane);
  const bool staysInSpace = !withSupport && each.plane.GetNormal().IsParallel(plane.GetNormal());
  const bool isReversed = staysInSpace && each.plane.GetNormal() * plane.GetNormal() < 0;
  // Comes before the return for dimensions, as their depth changes its sign as well.
  if (isReversed) ReverseDepth(drawing);
  if (drawing.Is(DimensionDrawingType) && !LinkToMaster(drawing)) return drawing.SetUpToDate(false);
  // Decides whether the master or space gives the place. If the plane turns in itself, only what
  // is one with its master and not in line goes by the master; otherwise what was recorded before
  // the change counts.
  const bool isPlacedByMaster =
      TurnsInItself(each.plane, plane) ? IsOneWithMaster(drawing) && !StandsInLine(drawing) : each.isReadWithMaster;
  if (staysInSpace && !isPlacedByMaster) {
    CarryInSpace(drawing, each.plane, plane);
    SettleLinks(drawing);
    if (isReversed) HoldBesideMaster(drawing);
    TurnWithTarget(drawing);
  } else {
    KeepToHold(each, plane, withSupport);
  }
  // The next update finds the figure of a dimension in the new plane, and keeps the value beside it.
  if (drawing.Is(DimensionDrawingType)) return drawing.SetUpToDate(false);

  const Feature* guide = GuidingLinkOf(drawing);
  const double sense = isReversed ? -1 : 1;
  // The depth is compared in the new sense: 5 before is expected as -5 from behind, and
  // KeepInReach is called only if the link gives something else.
  if (guide && std::abs(HeldDepthOf(*guide) - sense * each.hold.depth) > QORFunctionEpsg())
    KeepInReach(drawing, sense * each.hold.depth);
}

void Passage::StandOff(Feature& drawing, const QORMathPoint2D& point, const Hold& former) {
  // Without a standoff the drawing just shifts with its hold: from (10, 0) to (4, 2) it moves by
  // (-6, 2).
  if (!former.standoff) return MoveWithFreeEnds(drawing, point - former.point);
  const QORMathVector2D outward = WayOffHold(drawing, point);
  const auto carried = [&](const QORMathPoint2D& place) {
    return point + TurnedOver(place - former.point, former.outward, outward);
  };
  CarryFreePoints(drawing, carried);
  drawing.Set(DrawingPosition, former.standoff->PositionAt(drawing, point, outward));
}

void Passage::KeepToHold(const Passenger& each, const QORMathPlane& plane, bool withSupport) {
  Feature& drawing = *each.drawing;
  // What follows its link is placed by FollowLinks and must not be moved again below. Gone with
  // its support, a drawing that has no guiding link and doesn't follow keeps its position in the
  // view.
  const bool followsByItself =
      FollowsByItself(drawing) && (withSupport || StandsInLine(drawing) || IsOneWithMaster(drawing));
  if (followsByItself) FollowLinks(drawing);
  SettleLinks(drawing);
  if (drawing.Is(DimensionDrawingType)) return;
  const Feature* guide = GuidingLinkOf(drawing);
  if (!followsByItself && withSupport && guide)
    MoveWithFreeEnds(drawing, HeldPointOf(*guide) - each.hold.point);
  else if (!followsByItself && !withSupport)
    StandOff(drawing, PointNow(each, plane), each.hold);
  // A surface at which the view looks gives a symbol no angle.
  if (!withSupport && StandsOnSurface(drawing)) TurnDrawingTo(drawing, 0);
  TurnWithTarget(drawing);
  SettleLinks(drawing);
}

QORMathPlane SeenFromBehind(const QORMathPlane& plane) {
  return {plane.GetOrigin(), -plane.GetFirstDirection(), plane.GetSecondDirection()};
}

void LayView(Feature& draftingView, const QORMathPlane& plane) {
  const QORMathPlane former = draftingView.Get(DraftingPlane);
  const Features drawings = draftingView.Get(DrawingsOfView);
  // The passage has to read the drawings before the plane is set, and may land them only after
  // that.
  Passage passage(drawings);
  draftingView.Set(DraftingPlane, plane);
  passage.Arrive();
  const bool isParallel = former.GetNormal().IsParallel(plane.GetNormal());
  if (isParallel) CarrySketches(draftingView, former);
  AfterUpdate(&PlaceWhereLaid);
  for (Feature* drawing : drawings)
    if (!isParallel && IsToBePlacedAnew(*drawing))
      InSession<DimensionsToPlace>().try_emplace(drawing->Number(), drawing);
}

}  // namespace host
