/*
 * Makes the leaders of a tolerance leave the geometry along the direction of its zone, as seen in
 * the plane of the drawing. PointAlongZone first moves the drawing off a size that runs across the
 * zone, then stores a way for each leader. A zero vector there means that no direction is asked
 * for.
 */
#include "annotation/AlongZone.h"

#include <cmath>

#include "annotation/ToleranceStore.h"
#include "annotation/ToleranceZoneStore.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLineUp.h"
#include "drafting/Drawing.h"
#include "drafting/FindPlace.h"
#include "drafting/LeaderStore.h"
#include "drafting/LinkTargetInView.h"
#include "drafting/Masters.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

std::optional<QORMathVector2D> DirectionSeenIn(const QORMathPlane& plane, const Feature& tolerance) {
  const QORMathVector direction = DirectionOfZone(tolerance);
  // The direction counts only if it has a length and lies in the plane of the drawing. Callers
  // rely on the unit length of the result when they compare products with 1.
  const bool isSeen = direction.Norm() > QORFunctionEpsg() && plane.GetNormal().IsOrthogonal(direction);
  return isSeen ? std::optional(plane.To2D(direction).Normalized()) : std::nullopt;
}

void StandStraightOff(Feature& drawing, const Feature& link, const QORMathVector2D& way) {
  // A drawing placed by hand stays, and only its first leader may move it, so several leaders
  // don't compete.
  if (drawing.Get(PutByHand) || link.Father() != drawing.Items(LeadersOf).front()) return;
  StandAt(drawing, HeldPointOf(link) + way * QORTextDistance, way);
}

// The way in which the leader leaves its end; none where the geometry looks another way. On round geometry, the end
// goes to where the radius runs along the direction.
QORMathVector2D LeadAlong(const QORMathVector2D& direction, Feature& drawing, Feature& link) {
  const LinkTargetInView target(link);
  const HeldPoint held = target.Held();
  const QORMathPoint2D end = target.PointOf(held);
  const std::optional<QORMathPoint2D> centre = target.CentreSeenAt(held);
  // The way points towards the drawing: with direction (1, 0), the end at (0, 0) and the middle at
  // (-30, 5), the product is -30, so the way becomes (-1, 0).
  const QORMathVector2D way = (MiddleOf(drawing) - centre.value_or(end)) * direction < 0 ? -direction : direction;
  if (centre) {
    // With the centre at (0, 0), the end at (0, 10) and the way (1, 0), the end moves to (10, 0),
    // on the same radius.
    const QORMathPoint2D onRadius = *centre + way * centre->DistanceTo(end);
    if (QORIsNoLength(onRadius.DistanceTo(end))) return way;
    HoldLinkAt(link, onRadius);
    KeepWhereHeld(link);
    StandStraightOff(drawing, link, way);
  } else if (target.AngleAt(held)) {
    return std::abs(target.WayOff(held) * way) > 1 - QORFunctionEpsg() ? way : QORMathVector2D();
  } else if (link.Father()->Get(LeaderWay).Norm() == 0) {
    StandStraightOff(drawing, link, way);
  }
  return way;
}

// A tolerance that stands on the line of a size, while its zone runs another way, goes onto the geometry itself.
void LeaveSizeAcross(const Feature& tolerance, Feature& drawing) {
  const Feature* link = LinkToMaster(drawing);
  const Feature *master = link ? MasterBehind(*link) : nullptr, *size = master ? ShownBy(*master) : nullptr;
  Feature* support = MainSupportOf(tolerance);
  if (!size || !support || !master->Is(DimensionDrawingType) || RunsAlongZone(*size, tolerance)) return;
  // The drawing is linked anew together with its leaders, so that none of them stays on the size.
  Features holders = AllLeadersOf(drawing);
  holders.push_back(&drawing);
  for (Feature* each : holders) MakeLink(*each, PositionLinkType, *support, QORAnchorOwnPoint);
}

}  // namespace

bool RunsAlongZone(const Feature& size, const Feature& annotation) {
  const Feature& drawing = *size.Get(Drawing);
  const auto direction = DirectionSeenIn(PlaneOfDrawing(drawing), annotation);
  const std::optional<QORMathVector2D> line = WayOfExtension(drawing);
  // The absolute value lets opposite directions count as the same line; perpendicular ones give 0
  // and fail.
  return !direction || !line || std::abs(*line * *direction) > 1 - QORFunctionEpsg();
}

void PointAlongZone(const Feature& tolerance) {
  Feature& drawing = *tolerance.Get(Drawing);
  const auto direction = DirectionSeenIn(PlaneOfDrawing(drawing), tolerance);
  if (direction) {
    FollowLinks(drawing);
    LeaveSizeAcross(tolerance, drawing);
  }
  // The links are looked up only now, since leaving the size may have replaced them.
  for (Feature* leader : AllLeadersOf(drawing)) {
    Feature* link = LinkOf(*leader);
    const bool isOnGeometry = link && Feature::Of(link->Get(LinkTarget), TTRSType) && LinkResolves(*link);
    // Writing the zero vector also clears a way left from an earlier run.
    leader->Set(LeaderWay, direction && isOnGeometry ? LeadAlong(*direction, drawing, *link) : QORMathVector2D());
  }
}

}  // namespace host::zeq
