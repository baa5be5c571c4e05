/*
 * Moves an annotation the shortest way out of the box round all outlines of its document, measured
 * in the annotation's own plane, and then lets it step aside from there.
 */
#include "drafting/BesideParts.h"

#include <algorithm>

#include "drafting/Area.h"
#include "drafting/Clearance.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/LeaderStore.h"
#include "geometry/Extent.h"
#include "geometry/PartsNear.h"

namespace host {

bool IsAboutNoPlace(const Feature& drawing) {
  return !drawing.Is(DimensionDrawingType) && AllLinksOf(drawing).empty() && drawing.Items(LeadersOf).empty();
}

std::optional<DrawingBox> BoxRoundParts(const Feature& drawing) {
  const std::vector<Shape> outlines = OutlinesIn(*drawing.Document());
  if (outlines.empty()) return std::nullopt;
  const QORMathPlane plane = PlaneOfDrawing(drawing);
  // Taken from the plane's origin along its two directions, both extents are already coordinates
  // in that plane.
  const Extent x = ExtentAlong(outlines, {plane.GetOrigin(), plane.GetFirstDirection()});
  const Extent y = ExtentAlong(outlines, {plane.GetOrigin(), plane.GetSecondDirection()});
  return AreaBetween({x.from, y.from}, {x.to, y.to});
}

void StandBesideParts(Feature& drawing) {
  constexpr double Distance = 10;
  constexpr QORMathVector2D Sides[] = {{0, -1}, {1, 0}, {-1, 0}, {0, 1}};
  const std::optional<DrawingBox> parts = BoxRoundParts(drawing);
  if (!parts) return;
  const QORMathVector2D margin(Distance, Distance);
  // The corners must be lowest first and highest last: parts from 0 to 100 give a room from -10 to
  // 110.
  const Area room = AreaBetween(parts->front() - margin, parts->back() + margin);
  const auto wayOut = [&](const QORMathVector2D& side) { return WayPast(room, BoxOfDrawing(drawing), side); };
  // Of equally short ways the first listed wins: down, then right, left and up.
  const QORMathVector2D outward = std::ranges::min(Sides, {}, wayOut);
  MoveDrawing(drawing, outward * wayOut(outward));
  StepAside(drawing, WaysBeside(outward));
}

}  // namespace host
