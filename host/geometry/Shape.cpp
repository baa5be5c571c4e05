/*
 * Builds points, curves and faces from a frame and a few sizes, and measures them: radii,
 * boundaries, nearest points, outward directions. What has an axis is reduced to a flat problem: a
 * spoke is chosen towards the given point, kept within the sweep, and the rest is worked out in
 * the half plane of that spoke and the axis. `Nearest` takes a planar face as endless, and
 * `WithinOutline` then brings the point in to the corners or radii, so they belong in that order.
 */
#include "geometry/Shape.h"

#include <algorithm>

namespace host {
namespace {

using Kind = Shape::Kind;

// The unit vector across the axis, at that angle from the first direction of the frame.
QORMathVector Spoke(const Shape& shape, double angle) { return shape.frame.To3D(QORMathVector2D(1, 0).Turned(angle)); }

// The spoke that leads towards the point, as far as the shape goes round.
QORMathVector SpokeTowards(const Shape& shape, const QORMathPoint& point) {
  const QORMathVector2D across = shape.frame.To2D(point - shape.Origin());
  // On the axis no spoke is nearer than another: a closed shape takes the first direction, an open
  // one the middle of its sweep, which surely belongs to it.
  if (across.Norm() <= QOREpsg) return Spoke(shape, shape.IsClosed() ? 0 : shape.sweep / 2);
  const double middle = shape.sweep / 2;
  // The angle is taken from the middle of the sweep, so that one symmetrical clamp leads to the
  // nearer end. With a sweep of 90 degrees and a point at 120, the angle from the middle is 75,
  // cut to 45, and the spoke lies at 90. A full turn allows 180 either way and cuts nothing.
  return Spoke(shape, middle + std::clamp(QORMathVector2D(1, 0).Turned(middle).GetAngleTo(across), -middle, middle));
}

QORMathPoint OnRim(const Shape& shape, double place, double radius, double angle) {
  return shape.Axis().GetPoint(place) + Spoke(shape, angle) * radius;
}

// Starts at the first direction and goes round in quarter turns, whatever the sweep is.
Points QuarterPoints(const Shape& shape, double radius) {
  Points points;
  for (int quarter = 0; quarter < 4; ++quarter) points.push_back(OnRim(shape, 0, radius, quarter * QORPI / 2));
  return points;
}

QORMathPoint TubeCentreTowards(const Shape& torus, const QORMathPoint& point) {
  return torus.Origin() + SpokeTowards(torus, point) * torus.radius;
}

// The parameter counts the distance from the first point, so the clamp keeps the result between
// both. For a circle, whose length is 0, `Nearest` passes the same point twice and the range is 0
// to 0.
QORMathPoint NearestBetween(const QORMathPoint& from, const QORMathPoint& to, const QORMathPoint& point) {
  const QORMathLine line(from, to);
  return line.GetPoint(std::clamp(line.GetParameter(point), 0.0, from.DistanceTo(to)));
}

// Whether the sides of the face go round a point in its plane: tells by the sides that a line from the point to the
// right meets.
bool IsWithinCorners(const Shape& face, const QORMathPoint& point) {
  // Sides that rise to the right of the point count 1, those that fall there -1, so corners may
  // run either way round. For the square from (0, 0) to (2, 2), the point (1, 1) counts 1 and (3,
  // 1) counts 0.
  int turns = 0;
  QORMathVector2D from = face.frame.To2D(face.corners.back() - point);
  for (const QORMathPoint& corner : face.corners) {
    const QORMathVector2D to = face.frame.To2D(corner - point);
    // Height 0 belongs to the lower half on both ends. Thus a corner level with the point isn't
    // counted twice, and a level side counts neither as rising nor as falling.
    const bool rises = from.y <= 0 && to.y > 0, falls = from.y > 0 && to.y <= 0;
    // Positive when a rising side passes to the right of the point, negative when a falling one
    // does. On a side it is 0 and that side isn't counted; whatever the answer then,
    // `WithinOutline` gives the same place, as the nearest point of that side.
    const double side = from.x * to.y - from.y * to.x;
    turns += (rises && side > 0) - (falls && side < 0);
    from = to;
  }
  return turns != 0;
}

}  // namespace

Shape Shape::Point(const QORMathPoint& point) { return {.kind = Kind::Point, .frame = {point, QORMathK}}; }

Shape Shape::Line(const QORMathPoint& from, const QORMathPoint& to) {
  return {.kind = Kind::Line, .frame = {from, QORMathDirection(to - from)}, .length = from.DistanceTo(to)};
}

Shape Shape::Circle(const QORMathPlane& plane, double radius) {
  return {.kind = Kind::Circle, .frame = plane, .radius = radius};
}

// The corners must lie in the plane. The radius stays 0: that there are corners tells a polygon
// from a disc, and a plane with neither has no outline at all.
Shape Shape::Polygon(const QORMathPlane& plane, Points corners) {
  return {.kind = Kind::Plane, .frame = plane, .corners = std::move(corners)};
}

Shape Shape::Disc(const QORMathPlane& plane, double radius, double innerRadius) {
  return {.kind = Kind::Plane, .frame = plane, .radius = radius, .secondRadius = innerRadius};
}

// The second radius stays 0, so code that interpolates between both radii must ask for a cone
// first, as `RadiusAt` does.
Shape Shape::Cylinder(const QORMathPlane& base, double radius, double length) {
  return {.kind = Kind::Cylinder, .frame = base, .radius = radius, .length = length};
}

Shape Shape::Cone(const QORMathPlane& base, double radius, double endRadius, double length) {
  return {.kind = Kind::Cone, .frame = base, .radius = radius, .secondRadius = endRadius, .length = length};
}

Shape Shape::Sphere(const QORMathPoint& centre, double radius) {
  return {.kind = Kind::Sphere, .frame = {centre, QORMathK}, .radius = radius};
}

Shape Shape::Torus(const QORMathPlane& plane, double radius, double tubeRadius) {
  return {.kind = Kind::Torus, .frame = plane, .radius = radius, .secondRadius = tubeRadius};
}

int Shape::Dimension() const { return Is(Kind::Point) ? 0 : Is(Kind::Line) || Is(Kind::Circle) ? 1 : 2; }

// The default sweep is a full turn, so this holds for polygons, lines and points too, unless their
// sweep is changed.
bool Shape::IsClosed() const { return sweep >= 2 * QORPI - QORFunctionEpsg(); }

bool Shape::IsRoundAbout() const {
  return IsClosed() && corners.empty() && (HasAxis() || Is(Kind::Plane) || Is(Kind::Sphere)) && !Is(Kind::Line);
}

bool Shape::HasAxis() const {
  return Is(Kind::Line) || Is(Kind::Circle) || Is(Kind::Cylinder) || Is(Kind::Cone) || Is(Kind::Torus);
}

QORMathPoint Shape::Centre() const {
  if (corners.empty()) return Axis().GetPoint(length / 2);
  QORMathVector sum;
  for (const QORMathPoint& corner : corners) sum = sum + (corner - QORMathO);
  // The mean of the corners may lie outside an outline that isn't convex, as that of an L.
  return QORMathO + sum * (1.0 / corners.size());
}

QORMathPoint Shape::Apex() const { return Axis().GetPoint(PlaceOfRadius(0)); }

double Shape::ConeAngle() const { return 2 * std::atan2(std::abs(secondRadius - radius), length); }

// The place isn't limited to the length: beyond the end the taper goes on, and past the apex the
// radius is negative. From 2 to 1 over a length of 10, it is 1.5 at 5 and -1 at 30.
double Shape::RadiusAt(double place) const {
  return Is(Kind::Cone) ? radius + (secondRadius - radius) * place / length : radius;
}

// The inverse of `RadiusAt`, for cones whose radii differ; equal ones would divide by zero. From 2
// to 1 over 10, radius 0 lies at -2 * 10 / -1 = 20, which is the apex.
double Shape::PlaceOfRadius(double wanted) const { return (wanted - radius) * length / (secondRadius - radius); }

Points Shape::Boundary() const {
  const double across = IsClosed() ? QORPI : sweep;
  switch (kind) {
    case Kind::Point: return {Origin()};
    case Kind::Line: return {Origin(), Axis().GetPoint(length)};
    case Kind::Circle:
      return IsClosed() ? QuarterPoints(*this, radius)
                        : Points{OnRim(*this, 0, radius, 0), OnRim(*this, 0, radius, sweep)};
    case Kind::Cylinder:
    case Kind::Cone:
      // The order matters to `CrossingsOf`: the first and last points lie on the straight edge
      // where the sweep begins, the second and third on the one where it ends.
      return {OnRim(*this, 0, radius, 0), OnRim(*this, 0, radius, across),
              OnRim(*this, length, RadiusAt(length), across), OnRim(*this, length, RadiusAt(length), 0)};
    case Kind::Torus: return QuarterPoints(*this, radius + secondRadius);
    default: return corners.empty() ? QuarterPoints(*this, radius) : corners;
  }
}

QORMathPoint Shape::PointOn() const {
  // The centre of a ring lies in its hole, so a point midway between both radii is taken.
  if (Is(Kind::Plane) && secondRadius > 0) return OnRim(*this, 0, (radius + secondRadius) / 2, 0);
  if (Is(Kind::Torus))
    return Origin() + SpokeTowards(*this, Origin()) * (radius + (facesAxis ? -secondRadius : secondRadius));
  const QORMathPoint nearest = Nearest(Centre());
  // On a steep cone, the nearest point lies at the rim.
  const bool isSteep = Is(Kind::Cone) && std::abs(Axis().GetParameter(nearest) - length / 2) > length / 4;
  // With radii 10 and 0 and a length of 4, the point nearest to the centre lies at about 3.7 on
  // the axis, more than 1 from the middle at 2. So the point at 2 is taken, where the radius is 5.
  return isSteep ? Centre() + SpokeTowards(*this, Centre()) * RadiusAt(length / 2) : nearest;
}

QORMathPoint Shape::Nearest(const QORMathPoint& point) const {
  const double place = Axis().GetParameter(point);
  switch (kind) {
    case Kind::Point: return Origin();
    case Kind::Line: return Axis().GetPoint(std::clamp(place, 0.0, length));
    case Kind::Circle:
    case Kind::Cylinder:
    case Kind::Cone: {
      const QORMathVector spoke = SpokeTowards(*this, point);
      // With the spoke chosen, the wall is a straight line from rim to rim, and the nearest point
      // on that is wanted.
      return NearestBetween(Origin() + spoke * radius, Axis().GetPoint(length) + spoke * RadiusAt(length), point);
    }
    case Kind::Sphere: return Origin() + QORMathDirection(point - Origin()) * radius;
    case Kind::Torus: {
      // The sweep limits where round the axis the tube is met, but nothing limits the place round
      // the tube itself: `facesAxis` has no say here.
      const QORMathPoint centre = TubeCentreTowards(*this, point);
      return centre + QORMathDirection(point - centre) * secondRadius;
    }
    default: return frame.Project(point);
  }
}

QORMathPoint Shape::WithinOutline(const QORMathPoint& point) const {
  if (!Is(Kind::Plane)) return point;
  if (corners.empty()) {
    if (radius == 0) return point;
    // The inner radius must not exceed the outer one. In a ring of 2 and 5, a distance of 1
    // becomes 2 and one of 7 becomes 5; a full disc has the lower limit 0.
    const double distance = point.DistanceTo(Origin()), within = std::clamp(distance, secondRadius, radius);
    // The clamp hands back the very same number when nothing is cut, so comparing exactly is
    // right, and a point within stays free of rounding.
    return within == distance ? point : Origin() + SpokeTowards(*this, point) * within;
  }
  if (IsWithinCorners(*this, point)) return point;
  Points onSides;
  for (std::size_t each = 0; each < corners.size(); ++each)
    onSides.push_back(NearestBetween(corners[each], corners[(each + 1) % corners.size()], point));
  return std::ranges::min(onSides, {}, [&](const QORMathPoint& onSide) { return onSide.DistanceTo(point); });
}

QORMathVector Shape::OutwardAt(const QORMathPoint& point) const {
  const double side = hollow ? -1 : 1;
  switch (kind) {
    case Kind::Circle:
    case Kind::Cylinder: return SpokeTowards(*this, point) * side;
    case Kind::Cone:
      // At right angles to the slope, which gains `length` along the axis while the radius changes
      // by `secondRadius - radius`. With radii 5 and 0 over 5, both parts are equal and the
      // direction leans 45 degrees towards the narrow end.
      return (SpokeTowards(*this, point) * length + Direction() * (radius - secondRadius)).Normalized() * side;
    case Kind::Sphere: return QORMathDirection(point - Origin()) * side;
    case Kind::Torus: return QORMathDirection(point - TubeCentreTowards(*this, point)) * side;
    // A line has no side of its own; this is just some direction across it.
    case Kind::Line: return frame.GetFirstDirection();
    default: return Direction();
  }
}

// Sizes and sweep are kept as they are, so the transformation must preserve lengths: a scale would
// move the corners but leave the radii.
Shape operator*(const QORMathTransformation& transformation, Shape shape) {
  shape.frame = transformation * shape.frame;
  for (QORMathPoint& corner : shape.corners) corner = transformation * corner;
  return shape;
}

}  // namespace host
