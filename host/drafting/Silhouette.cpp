/*
 * Works out what shapes and parts cover in a drawing plane, and which parts are seen there. A
 * silhouette holds one box round the outline, or several rectangles for a round wall seen end on,
 * with the height its part reaches along the plane's normal. SilhouettesAround goes through the
 * parts from the highest down and tests each against those already shown.
 */
#include "drafting/Silhouette.h"

#include <algorithm>
#include <cmath>

#include "drafting/DimensionFigure.h"
#include "geometry/Extent.h"
#include "geometry/ProductStore.h"

namespace host {

DrawingBox BoxRound(const Shape& shape, const QORMathPlane& plane) {
  const QORMathPlane& frame = shape.frame;
  QORMathVector2D along;
  // At least two of three axes at right angles are seen with some length, so this can't stay zero.
  // Of equally long ones the first is kept.
  for (const QORMathVector& axis : {frame.GetFirstDirection(), frame.GetSecondDirection(), frame.GetNormal()})
    if (const QORMathVector2D seen = plane.To2D(axis); seen.Norm() > along.Norm()) along = seen;
  along = along.Normalized();
  const QORMathVector2D left = along.Turned(QORPI / 2);
  const Extent length = ExtentAlong(shape, {shape.Origin(), plane.To3D(along)});
  const Extent width = ExtentAlong(shape, {shape.Origin(), plane.To3D(left)});
  const auto corner = [&](double place, double across) {
    return plane.To2D(shape.Origin()) + along * place + left * across;
  };
  return {corner(length.from, width.from), corner(length.to, width.from), corner(length.from, width.to),
          corner(length.to, width.to)};
}

void AddAreasOf(const Shape& round, const QORMathPlane& plane, Areas& areas) {
  constexpr double Step = QORPI / 8;
  const QORMathPoint2D centre = plane.To2D(round.Centre());
  const double radius = round.radius + BreadthOfRim;
  // Each is as wide as the circle at one step and as high as at the next, so together they enclose
  // it: a radius of 10 with the rim gives half sizes of about 10 by 3.8, 9.2 by 7.1, 7.1 by 9.2
  // and 3.8 by 10.
  for (int each = 0; each < 4; ++each) {
    const QORMathVector2D up(radius * std::cos(each * Step), radius * std::sin((each + 1) * Step)), down(up.x, -up.y);
    areas.push_back({centre - up, centre + down, centre - down, centre + up});
  }
}

bool HoldsAny(const Area& area, const Points2D& points) {
  return std::ranges::any_of(points, [&](const QORMathPoint2D& each) { return Overlap(area, AreaOf(each)); });
}

// HeightOf reads the plane, so that member has to be declared before the height.
Silhouette::Silhouette(const PlacedPart& part, const QORMathPlane& plane)
    : part_(part), plane_(plane), height_(HeightOf(part.outline)) {
  if (part.outline.IsRoundWall() && IsSeenEndOn(part.outline, plane))
    AddAreasOf(part.outline, plane, areas_);
  else
    areas_.push_back(BoxRound(part.outline, plane));
}

bool Silhouette::HoldsAny(const Points2D& points) const {
  return std::ranges::any_of(areas_, [&](const Area& area) { return host::HoldsAny(area, points); });
}

bool Silhouette::Hides(const Shape& shape, double height) const {
  // Also what ends in the same line as the part.
  constexpr double Within = 0.999;
  // Of two at the same height neither hides the other, nor does a part hide itself.
  if (height > height_ - QORFunctionEpsg()) return false;
  const QORMathPoint centre = shape.Centre();
  return std::ranges::all_of(shape.Boundary(), [&](const QORMathPoint& corner) {
    return HoldsAny({plane_.To2D(centre + (corner - centre) * Within)});
  });
}

double Silhouette::HeightOf(const Shape& shape) const {
  return ExtentAlong(shape, {plane_.GetOrigin(), plane_.GetNormal()}).to;
}

std::vector<Silhouette> SilhouettesAround(const PartsInPlace& parts, const QORMathPlane& plane, Moment moment) {
  Points corners;
  for (const PartInPlace& part : parts)
    if (const std::optional<Shape> outline = OutlineOf(part))
      std::ranges::copy(outline->Boundary(), std::back_inserter(corners));
  if (corners.empty()) return {};
  const QORMathLine sight(corners.front(), plane.GetNormal());
  double reach = FarOff;
  // The furthest corner of the given parts still has that much room round it.
  for (const QORMathPoint& each : corners) reach = std::max(reach, FarOff + sight.Project(each).DistanceTo(each));

  std::vector<Silhouette> near, shown;
  for (const PlacedPart& part : PartsNear(sight, reach, parts, moment)) near.emplace_back(part, plane);
  // Only something higher can hide a part, so whatever might do so comes before it.
  std::ranges::stable_sort(near, &Silhouette::IsBefore);
  for (const Silhouette& each : near) {
    const auto hidesIt = [&](const Silhouette& other) { return other.Hides(each); };
    // The given parts stay even when hidden, and may hide others in turn.
    if (parts.contains(each.Place()) || std::ranges::none_of(shown, hidesIt)) shown.push_back(each);
  }
  return shown;
}

}  // namespace host
