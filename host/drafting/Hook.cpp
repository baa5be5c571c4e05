/*
 * Finds the point at which a drawing hangs in its view, the links that place and turn it, and the
 * direction off the geometry there. It mostly goes by links; only the last function does without,
 * and asks the supports of the annotation instead.
 */
#include "drafting/Hook.h"

#include <algorithm>
#include <cmath>

#include "drafting/DimensionDrawingStore.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/ShowerKeys.h"
#include "drafting/Standoff.h"
#include "drafting/SymbolOnSurface.h"
#include "drafting/TargetOfLink.h"
#include "drafting/TextStore.h"
#include "ttrs/TTRSGeometry.h"

namespace host {

std::optional<QORMathPoint2D> HookOf(const Feature& drawing) {
  if (drawing.Is(DimensionDrawingType)) return std::nullopt;
  // Comes before the leaders, so a drawing in line with a size hangs on that line even if it has
  // arrows of its own.
  if (StandsInLine(drawing)) return HeldPointOf(*OwnLinkToMaster(drawing));
  const auto leaders = drawing.Items(LeadersOf);
  if (!leaders.empty()) return leaders.front()->Get(LeaderPoints).front();
  const Feature* link = OwnLinkToMaster(drawing) ? nullptr : LinkOf(drawing, PositionLinkType);
  return link ? std::optional(HeldPointOf(*link)) : std::nullopt;
}

const Feature* GuidingLinkOf(const Feature& drawing) {
  // A leader whose link is broken is passed over, so a later one may still guide.
  for (const Feature* leader : drawing.Items(LeadersOf))
    if (const Feature* link = LinkOf(*leader); link && LinkResolves(*link)) return link;
  const Feature* own = LinkOf(drawing, PositionLinkType);
  return own && LinkResolves(*own) ? own : nullptr;
}

const Feature* AngleLinkOf(const Feature& drawing) {
  const Feature* link = LinkOf(drawing, OrientationLinkType);
  const bool isLifted = link && drawing.Is(RoughnessDrawingType) && !MasterBehind(*link) && !StandsOnTarget(*link);
  return isLifted ? nullptr : link;
}

// Only the direction survives: a seen vector (3, 4) comes back as (0.6, 0.8).
QORMathVector2D WaySeenIn(const QORMathPlane& plane, const QORMathVector& outward) {
  const QORMathVector2D seen = plane.To2D(outward);
  return seen.Norm() > QORFunctionEpsg() ? seen.Normalized() : QORMathVector2D(0, 1);
}

QORMathVector2D WayOffTarget(const Feature& link) {
  const TargetOfLink target(link);
  // The held point is asked for only once the target resolves.
  return target.Resolves() ? target.WayOff(target.Held()) : QORMathVector2D(0, 1);
}

QORMathVector2D WayOffSupport(const Feature& drawing, const QORMathPoint2D& point) {
  const Feature* annotation = ShownBy(drawing);
  const Features supports = annotation ? annotation->Get(shower::Supports) : Features();
  // Only the first support counts, even if the annotation has several.
  const std::vector<Shape> shapes = supports.empty() ? std::vector<Shape>() : ShapesOf(*supports.front());
  const QORMathPlane plane = PlaneOfDrawing(drawing);
  const Shape* shape = NearestOf(shapes, plane.To3D(point));
  // The zero vector means that no shape was found; callers can tell it from a real way, which has
  // length 1.
  return shape ? WaySeenIn(plane, shape->OutwardAt(shape->NearestWithin(plane.To3D(point)))) : QORMathVector2D();
}

}  // namespace host
