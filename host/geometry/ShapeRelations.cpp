/*
 * Compares shapes in pairs and finds where they meet each other or a plane. The comparisons rest
 * on kinds, directions, origins and radii, and don't ask whether the shapes overlap;
 * `Intersection` likewise goes beyond their ends. `Cut` keeps to the bounds: it gathers candidate
 * points according to the kind of shape, drops those off an open sweep, adds the ends of the sweep
 * and keeps the two extremes. Lengths are compared with a tolerance, and kind and direction are
 * tested before a measure that depends on them.
 */
#include <algorithm>

#include "geometry/Shape.h"

namespace host {
namespace {

using Kind = Shape::Kind;

bool IsFlat(const Shape& shape) { return shape.Is(Kind::Plane); }
bool HasDirection(const Shape& shape) { return IsFlat(shape) || shape.HasAxis(); }
bool HasCentre(const Shape& shape) { return shape.IsPointLike() || shape.Is(Kind::Circle) || shape.Is(Kind::Torus); }

// 0 for a point, 1 for an axis, 2 for a plane.
int Spread(const Shape& shape) { return IsFlat(shape) ? 2 : shape.HasAxis() ? 1 : 0; }

// The place may lie beyond the ends of the cone, on its extension. No circle results at the apex
// or past it, where the radius is zero or negative, nor from a cone without length, whose radius
// isn't finite.
std::optional<Shape> CircleOnCone(const Shape& cone, double place) {
  const double radius = cone.RadiusAt(place);
  if (!std::isfinite(radius) || radius < 0 || QORIsNoLength(radius)) return std::nullopt;
  return Shape::Circle(cone.frame.AtDepth(place), radius);
}

std::optional<Shape> IntersectionWithCone(const Shape& cone, const Shape& other) {
  const double start = cone.Axis().GetParameter(other.Origin());
  // A plane that is tilted against the axis would not cut a circle, so it gives nothing.
  if (IsFlat(other)) return AreOrthogonal(cone, other) ? CircleOnCone(cone, start) : std::nullopt;
  if (!other.IsRoundWall() || !AreCoaxial(cone, other)) return std::nullopt;

  // Coaxial directions are the same or opposite, so this is 1 or -1 and turns places on the cone's
  // axis into places on the other's.
  const double sense = cone.Direction() * other.Direction();
  const auto gapAt = [&](double place) { return cone.RadiusAt(place) - other.RadiusAt((place - start) * sense); };
  // The gap between the radii changes evenly along the axis, so two samples tell where it is zero.
  // For a cone from 10 to 0 over 10 and a cylinder of radius 4, the gaps are 6 and 5 and the place
  // is 6 / 1 = 6, where the cone's radius is 4 too. When the gap doesn't change, there is no
  // single circle.
  const double closing = gapAt(0) - gapAt(1);
  return std::abs(closing) > QORFunctionEpsg() ? CircleOnCone(cone, gapAt(0) / closing) : std::nullopt;
}

// An end that lies in the plane is added as it is, so a side within the plane gives both its ends.
// Neighbouring sides may add a shared corner twice, which does no harm as `Cut` keeps only the
// extremes.
void AddCrossing(const QORMathPoint& from, const QORMathPoint& to, const QORMathPlane& plane, Points& points) {
  const double a = plane.DepthOf(from), b = plane.DepthOf(to);
  if (QORIsNoLength(a)) points.push_back(from);
  if (QORIsNoLength(b)) points.push_back(to);
  // Depths have opposite signs on the two sides of the plane. With 3 and -1, the crossing lies 3 /
  // 4 of the way.
  if (!QORIsNoLength(a) && !QORIsNoLength(b) && a * b < 0) points.push_back(from + (to - from) * (a / (a - b)));
}

// Of a full circle: where it crosses the plane or, when it lies in it, its extremes along the first direction.
void AddCrossings(const QORMathPlane& circle, double radius, const QORMathPlane& plane, Points& points) {
  // Begins as the line through the centre along the first direction, which serves when the circle
  // lies in the plane and there is no single line of intersection.
  QORMathLine line(circle.GetOrigin(), plane.GetFirstDirection());
  if (circle.Intersect(plane, line) == 0) return;
  const double off = line.DistanceTo(circle.GetOrigin());
  if (off > radius && !QORIsNoLength(off - radius)) return;
  const double half = std::sqrt(std::max(0.0, radius * radius - off * off));
  const QORMathPoint middle = line.Project(circle.GetOrigin());
  points.insert(points.end(), {middle + line.GetDirection() * half, middle - line.GetDirection() * half});
}

void AddWallCrossings(const Shape& wall, const QORMathPlane& plane, Points& points) {
  const QORMathPlane end = wall.frame.AtDepth(wall.length);
  AddCrossings(wall.frame, wall.radius, plane, points);
  AddCrossings(end, wall.RadiusAt(wall.length), plane, points);
  // A plane along the axis cuts the wall in straight lines, whose ends on the two rims are found
  // already. Leaving here also makes sure that `behind` isn't parallel to the axis, which would
  // leave no spoke below.
  if (wall.Direction().IsOrthogonal(plane.GetNormal())) return;

  // The cut reaches furthest along a direction of the plane on the side of the wall that looks that way.
  const QORMathVector behind = plane.GetNormal() ^ plane.GetFirstDirection();
  // Where the cut of a cylinder reaches furthest, it runs along `behind`, and the wall's normal
  // there is a spoke. That spoke is at right angles to both `behind` and the axis; its two signs
  // give the opposite sides.
  const QORMathDirection spoke = behind ^ wall.Direction();
  for (const double side : {1, -1})
    AddCrossing(wall.Origin() + spoke * (side * wall.radius),
                end.GetOrigin() + spoke * (side * wall.RadiusAt(wall.length)), plane, points);
}

void AddSphereCrossings(const QORMathPoint& centre, double radius, const QORMathPlane& plane, Points& points) {
  const double depth = plane.DistanceTo(centre);
  if (depth > radius && !QORIsNoLength(depth - radius)) return;
  // The circle of the cut lies in the plane itself, so `AddCrossings` gives its extremes. A radius
  // of 13 at a depth of 5 leaves a circle of radius 12.
  const QORMathPlane cut(plane.Project(centre), plane.GetNormal());
  AddCrossings(cut, std::sqrt(std::max(0.0, radius * radius - depth * depth)), plane, points);
}

// Taken on the widest circle that lies in the plane or crosses it.
void AddTorusCrossings(const Shape& torus, const QORMathPlane& plane, Points& points) {
  const bool across = torus.Direction().IsParallel(plane.GetNormal());
  // A plane across the axis is measured by its height over the middle of the torus; for other
  // planes the widest circle, at height 0, is taken.
  const double place = across ? torus.Axis().GetParameter(plane.GetOrigin()) : 0;
  if (std::abs(place) > torus.secondRadius && !QORIsNoLength(std::abs(place) - torus.secondRadius)) return;
  // How far the tube reaches outwards at that height. With a tube radius of 5 and a height of 3 it
  // is 4, so a torus of radius 10 has a circle of 14 there.
  const double bulge = std::sqrt(std::max(0.0, torus.secondRadius * torus.secondRadius - place * place));
  AddCrossings(torus.frame.AtDepth(place), torus.radius + bulge, plane, points);
}

Points CrossingsOf(const Shape& shape, const QORMathPlane& plane) {
  Points points;
  const Points boundary = shape.Boundary();
  if (shape.Is(Kind::Sphere))
    AddSphereCrossings(shape.Origin(), shape.radius, plane, points);
  else if (shape.Is(Kind::Torus))
    AddTorusCrossings(shape, plane, points);
  else if (shape.IsRoundWall())
    AddWallCrossings(shape, plane, points);
  else if (shape.corners.empty() && shape.radius > 0)
    AddCrossings(shape.frame, shape.radius, plane, points);
  else
    for (std::size_t each = 0; each < boundary.size(); ++each)
      AddCrossing(boundary[each], boundary[(each + 1) % boundary.size()], plane, points);
  if (shape.IsClosed()) return points;

  // The crossings were found as if the shape went all the way round. `Nearest` keeps to the sweep,
  // so a point that it moves lies on the missing part.
  std::erase_if(points,
                [&](const QORMathPoint& point) { return !QORIsNoLength(shape.Nearest(point).DistanceTo(point)); });
  const bool isArc = shape.Is(Kind::Circle);
  // The cut may end where the sweep does, so the two straight edges of a wall are crossed as well,
  // in the order in which `Boundary` gives them. An arc has just a point at either end, passed as
  // both ends of a side.
  AddCrossing(boundary.front(), isArc ? boundary.front() : boundary.back(), plane, points);
  AddCrossing(boundary[1], isArc ? boundary[1] : boundary[2], plane, points);
  return points;
}

}  // namespace

std::optional<double> Distance(const Shape& a, const Shape& b) {
  if (a.Is(Kind::FreeForm) || b.Is(Kind::FreeForm)) return std::nullopt;
  // Swapped so that the first shape spreads at least as far. Then the origin of the second is
  // enough: it is a point, or parallel to the first and so equally far all along.
  if (Spread(a) < Spread(b)) return Distance(b, a);
  if (!b.IsPointLike() && !AreParallel(a, b)) return std::nullopt;
  if (IsFlat(a)) return a.frame.DistanceTo(b.Origin());
  return a.HasAxis() ? a.Axis().DistanceTo(b.Origin()) : a.Origin().DistanceTo(b.Origin());
}

std::optional<double> Angle(const Shape& a, const Shape& b) {
  return HasDirection(a) && HasDirection(b) ? std::optional(a.Direction().GetAngleTo(b.Direction())) : std::nullopt;
}

bool AreParallel(const Shape& a, const Shape& b) {
  if (!HasDirection(a) || !HasDirection(b)) return false;
  return IsFlat(a) == IsFlat(b) ? a.Direction().IsParallel(b.Direction()) : a.Direction().IsOrthogonal(b.Direction());
}

bool AreOrthogonal(const Shape& a, const Shape& b) {
  if (!HasDirection(a) || !HasDirection(b)) return false;
  return IsFlat(a) == IsFlat(b) ? a.Direction().IsOrthogonal(b.Direction()) : a.Direction().IsParallel(b.Direction());
}

bool AreCoplanar(const Shape& a, const Shape& b) {
  // The order of the tests matters: `Distance` has a value for two planes only when they are
  // parallel.
  return IsFlat(a) && IsFlat(b) && AreParallel(a, b) && QORIsNoLength(*Distance(a, b));
}

bool AreCoaxial(const Shape& a, const Shape& b) {
  return a.HasAxis() && b.HasAxis() && AreParallel(a, b) && QORIsNoLength(*Distance(a, b));
}

bool AreConcentric(const Shape& a, const Shape& b) {
  return HasCentre(a) && HasCentre(b) && QORIsNoLength(a.Origin().DistanceTo(b.Origin()));
}

bool AreFacing(const Shape& a, const Shape& b) {
  // Parallel normals multiply to 1 or -1, so the sign alone tells whether they are opposed.
  return IsFlat(a) && IsFlat(b) && AreParallel(a, b) && a.Direction() * b.Direction() < 0;
}

bool AreEndsOfSlot(const Shape& a, const Shape& b) {
  const auto isPartOfRound = [](const Shape& each) { return each.Is(Kind::Cylinder) && !each.IsClosed(); };
  // `PointOn` of an open cylinder lies in the middle of its sweep, so the two middles are
  // compared. The product is -1 for ends that are exactly opposed and 0 for quarters turned by 90
  // degrees, which don't count.
  return isPartOfRound(a) && isPartOfRound(b) && a.hollow == b.hollow && QORIsNoLength(a.radius - b.radius) &&
         AreParallel(a, b) && a.OutwardAt(a.PointOn()) * b.OutwardAt(b.PointOn()) < -QORFunctionEpsg();
}

std::optional<bool> IsInnerSize(const Shape& first, const Shape& last) {
  // When the second plane lies on the outward side of the first, the space between them is free,
  // as in a slot. Otherwise material lies between, as in a wall.
  if (AreFacing(first, last)) return first.frame.DepthOf(last.Origin()) > 0;
  const bool areEndsOfSlot = !first.IsClosed() && first.hollow == last.hollow;
  const bool isRound = first.HasAxis() || first.Is(Kind::Sphere);
  // A diameter is recognised by both arguments being the same object; an equal copy of a closed
  // shape doesn't count as one.
  return isRound && (&first == &last || areEndsOfSlot) ? std::optional(first.hollow) : std::nullopt;
}

bool LieOnOneSurface(const Shape& a, const Shape& b) {
  if (a.kind != b.kind || a.hollow != b.hollow) return false;
  const bool sameRadii = QORIsNoLength(a.radius - b.radius) && QORIsNoLength(a.secondRadius - b.secondRadius);
  switch (a.kind) {
    case Kind::Plane: return AreCoplanar(a, b) && !AreFacing(a, b);
    case Kind::Cylinder: return sameRadii && AreCoaxial(a, b);
    case Kind::Cone:
      // Pieces may begin at different places, so the radius is compared where the second begins:
      // one from 10 to 0 over 10 matches one that starts 4 further on with radius 6. Apex and
      // angle tell it from a cone that tapers the other way through the same circle.
      return AreCoaxial(a, b) && QORIsNoLength(a.RadiusAt(a.Axis().GetParameter(b.Origin())) - b.radius) &&
             QORIsNoLength(a.Apex().DistanceTo(b.Apex())) &&
             std::abs(a.ConeAngle() - b.ConeAngle()) <= QORFunctionEpsg();
    case Kind::Sphere: return sameRadii && AreConcentric(a, b);
    case Kind::Torus: return sameRadii && AreConcentric(a, b) && AreCoaxial(a, b);
    default: return false;
  }
}

std::optional<Shape> Intersection(const Shape& a, const Shape& b) {
  if (a.Is(Kind::Cone)) return IntersectionWithCone(a, b);
  if (b.Is(Kind::Cone)) return IntersectionWithCone(b, a);
  // Neither is a cone from here on. A plane is brought to the front, and two shapes without a
  // plane give nothing.
  if (!IsFlat(a)) return IsFlat(b) ? Intersection(b, a) : std::nullopt;
  // The axis counts as endless, so the point may lie beyond the end of the shape.
  if (QORMathPoint point; b.HasAxis() && a.frame.Intersect(b.Axis(), point)) return Shape::Point(point);

  QORMathLine line;
  if (!IsFlat(b) || a.frame.Intersect(b.frame, line) != 1) return std::nullopt;
  std::vector<double> places;
  for (const QORMathPoint& corner : a.Boundary()) places.push_back(line.GetParameter(corner));
  const auto [from, to] = std::ranges::minmax(places);
  // The line spans what the first plane's boundary covers along it, and the second plane's extent
  // isn't asked for. At least 1 mm is kept, so that the ends differ and give a direction even if
  // the whole boundary falls on one place.
  return Shape::Line(line.GetPoint(from), line.GetPoint(std::max(to, from + 1)));
}

Points Cut(const Shape& shape, const QORMathPlane& plane) {
  const Points points = CrossingsOf(shape, plane);
  if (points.empty()) return {};
  const auto isBefore = [&](const QORMathPoint& a, const QORMathPoint& b) {
    const QORMathVector2D step = plane.To2D(b - a);
    // The second direction decides when both are equally far along the first, so that a cut at
    // right angles to it has a fixed order too.
    return QORIsNoLength(step.x) ? step.y > 0 : step.x > 0;
  };
  // The order ascends, so the greatest is the point furthest along the first direction, and that
  // one leads. A cut that merely touches yields two points in one place, which become one.
  const auto [last, first] = std::ranges::minmax(points, isBefore);
  return QORIsNoLength(first.DistanceTo(last)) ? Points{first} : Points{first, last};
}

}  // namespace host
