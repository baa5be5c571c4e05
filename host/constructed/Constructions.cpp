/*
 * Computes the shape of constructed geometry from the shapes of its members, without touching the
 * store. Construction picks a builder by code; most builders first find an axis or a plane that
 * the members allow, then size the result by how far the members reach. A builder gives nothing
 * when count, kind or position doesn't fit, and that empty result is passed on unchanged. Lengths
 * within Resolution count as zero throughout.
 */
#include "constructed/Constructions.h"

#include <algorithm>
#include <numeric>

#include "geometry/ReferenceGeometry.h"

namespace host {
namespace {

using Kind = Shape::Kind;

// How far a line or a plane reaches where its members give it no extent.
constexpr double LeastReach = 1;

// Also true for an empty list, so callers that need a member must have tested for one.
bool AreAll(const Members& members, Kind kind) {
  return std::ranges::all_of(members, [&](const Shape& each) { return each.Is(kind); });
}

bool Are(const Members& members, std::size_t count, Kind kind) {
  return members.size() == count && AreAll(members, kind);
}

// From where to where the members reach along the axis.
std::pair<double, double> SpanAlong(const QORMathLine& axis, const Members& members) {
  std::vector<double> places;
  for (const Shape& member : members)
    for (const QORMathPoint& point : member.Boundary()) places.push_back(axis.GetParameter(point));
  // Needs at least one boundary point, as an empty range has no least and greatest.
  const auto [from, to] = std::ranges::minmax(places);
  // Members that all lie at one place along the axis would give a line without length. A circle of
  // radius 5 at place 0 then spans -5 to 5, and one of radius 0.4 spans -1 to 1.
  const double reach = to - from > Resolution ? 0 : std::max(members.front().radius, LeastReach);
  return {from - reach, to + reach};
}

Shape LineAlong(const QORMathLine& axis, const Members& members) {
  const auto [from, to] = SpanAlong(axis, members);
  return Shape::Line(axis.GetPoint(from), axis.GetPoint(to));
}

Shape CylinderAlong(const QORMathLine& axis, double radius, const Members& members) {
  const auto [from, to] = SpanAlong(axis, members);
  return Shape::Cylinder({axis.GetPoint(from), axis.GetDirection()}, radius, to - from);
}

// About the middle of the members, and wide enough for all of them.
Shape DiscOver(QORMathPlane plane, const Members& members) {
  QORMathVector sum;
  for (const Shape& member : members) sum = sum + (member.Centre() - QORMathO);
  // The mean of the centres may lie off the plane, hence the projection. The origin has to be
  // moved before the radius is measured from it.
  plane.SetOrigin(plane.Project(QORMathO + sum * (1.0 / members.size())));
  double radius = LeastReach;
  for (const Shape& member : members)
    for (const QORMathPoint& point : member.Boundary())
      radius = std::max(radius, plane.Project(point).DistanceTo(plane.GetOrigin()));
  return Shape::Disc(plane, radius);
}

struct PlaneAndLine {
  static std::optional<PlaneAndLine> Among(const Members& members) {
    if (members.size() != 2) return std::nullopt;
    // Accepts both orders by using the test as an index: for a line and a plane it is false, so
    // the plane is taken from 1 and the line from 0. The line may be any shape with an axis.
    const bool planeFirst = members[0].Is(Kind::Plane);
    const Shape &plane = members[!planeFirst], &line = members[planeFirst];
    return plane.Is(Kind::Plane) && line.HasAxis() ? std::optional(PlaneAndLine{plane, line}) : std::nullopt;
  }

  Shape plane, line;
};

Built PiercingPoint(const Members& members) {
  const auto pair = PlaneAndLine::Among(members);
  QORMathPoint point;
  return pair && pair->plane.frame.Intersect(pair->line.Axis(), point) ? Built(Shape::Point(point)) : std::nullopt;
}

Built AxisOf(const Members& members) {
  const auto axis = CommonAxis(members);
  return axis ? Built(LineAlong(*axis, members)) : std::nullopt;
}

// Shared by all, or midway between the ends of a slot.
Built AxisOfCylinders(const Members& members) {
  if (!AreAll(members, Kind::Cylinder)) return std::nullopt;
  if (members.size() != 2 || !AreEndsOfSlot(members[0], members[1])) return AxisOf(members);
  // Projecting the first origin onto the second axis removes any offset along the axes. With axes
  // at x = 0 and x = 10, the result runs through x = 5.
  const QORMathPoint first = members[0].Origin(), second = members[1].Axis().Project(first);
  return LineAlong({first + (second - first) * 0.5, members[0].Direction()}, members);
}

// Of a circle, or of a group that turns about one axis and can't slide along it.
Built AxisOfRevolution(const Members& members) {
  // A lone cone or torus has its axis built under QORConeLine or QORTorusLine instead.
  if (Are(members, 1, Kind::Cone) || Are(members, 1, Kind::Torus)) return std::nullopt;
  QORRGEObject reference = QORRGEObject::Of(members.front());
  for (const Shape& member : members) reference = reference.With(QORRGEObject::Of(member));
  return reference.kind == QORRGEObject::Revolute ? Built(LineAlong(reference.line, members)) : std::nullopt;
}

// What of it must lie in a plane that holds it: a flat shape itself, else its axis or its centre.
Points WitnessesOf(const Shape& shape) {
  if (shape.Is(Kind::Plane) || shape.Is(Kind::Circle)) return shape.Boundary();
  // The second point is at least LeastReach away, so that a very short axis still gives two
  // distinct points: a length of 0.2 puts it at 1.
  if (shape.HasAxis()) return {shape.Origin(), shape.Axis().GetPoint(std::max(shape.length, LeastReach))};
  return {shape.Origin()};
}

Shape Ideal(Shape plane) {
  plane.isIdeal = true;
  return plane;
}

// As far as the members reach in the two directions of the plane.
Shape RectangleOver(const QORMathPlane& plane, const Members& members) {
  std::vector<QORMathPoint2D> seen;
  for (const Shape& member : members)
    for (const QORMathPoint& point : WitnessesOf(member)) seen.push_back(plane.To2D(point));
  // Whole points come back, of which only the compared coordinate is used. Points (0, 0), (4, 1)
  // and (2, 6) give a rectangle from 0 to 4 and from 0 to 6, with its origin at (2, 3).
  const auto [left, right] = std::ranges::minmax(seen, {}, &QORMathPoint2D::x);
  const auto [lowest, highest] = std::ranges::minmax(seen, {}, &QORMathPoint2D::y);
  const auto at = [&](double x, double y) { return plane.To3D(QORMathPoint2D(x, y)); };
  QORMathPlane middle = plane;
  middle.SetOrigin(at((left.x + right.x) / 2, (lowest.y + highest.y) / 2));
  return Shape::Polygon(middle,
                        {at(left.x, lowest.y), at(right.x, lowest.y), at(right.x, highest.y), at(left.x, highest.y)});
}

std::optional<QORMathPlane> PlaneSpannedBy(const Points& points) {
  const QORMathPoint& first = points.front();
  // Points far apart are chosen because small errors in their places then tilt the plane least.
  const QORMathPoint second = std::ranges::max(points, {}, [&](const auto& each) { return each.DistanceTo(first); });
  const QORMathLine line(first, second);
  const QORMathPoint third = std::ranges::max(points, {}, [&](const auto& each) { return line.DistanceTo(each); });
  // Points on one line span no plane. Past this test some point is further than Resolution from
  // the first, which the search for `own` below relies on when it dereferences its result.
  if (line.DistanceTo(third) <= Resolution) return std::nullopt;
  // Which points lie furthest apart can change with the part, but not what lies in front of the plane.
  const QORMathVector along = second - first, across = third - line.Project(third);
  // The side is settled by the second and the last point, whose places in the list are fixed, and
  // not by the points found above. If those two give no direction, the product is 0 and the normal
  // stays along ^ across.
  const bool isBehind = ((points[1] - first) ^ (points.back() - first)) * (along ^ across) < 0;
  const QORMathVector normal = isBehind ? across ^ along : along ^ across;
  // Along the first member, so that a rectangle in the plane ends where the members do.
  const QORMathVector own =
      *std::ranges::find_if(points, [&](const auto& each) { return each.DistanceTo(first) > Resolution; }) - first;
  // As `own` lies in the plane, own ^ (normal ^ own) points along the normal, so the chosen side
  // is kept.
  return QORMathPlane(first, own, normal ^ own);
}

Built CommonPlane(const Members& members) {
  Points points;
  for (const Shape& member : members) std::ranges::copy(WitnessesOf(member), std::back_inserter(points));
  const auto flat = std::ranges::find(members, Kind::Plane, &Shape::kind);
  // A plane among the members settles the plane; otherwise the points have to span one.
  const auto plane = flat != members.end() ? flat->frame : PlaneSpannedBy(points);
  const auto liesInIt = [&](const QORMathPoint& point) { return plane->DistanceTo(point) <= Resolution; };
  if (members.size() < 2 || !plane || !std::ranges::all_of(points, liesInIt)) return std::nullopt;
  Shape common = RectangleOver(*plane, members);
  // The result is a real plane only if the member that gave the frame is one.
  common.isIdeal = flat == members.end() || flat->isIdeal;
  return common;
}

Built MedianPlane(const Members& members) {
  // Planes without a distance are treated like coincident ones, at 0, and have no median plane.
  if (!Are(members, 2, Kind::Plane) || Distance(members[0], members[1]).value_or(0) <= Resolution) return std::nullopt;
  const QORMathPlane& first = members[0].frame;
  // The depth is signed, so the order of the planes doesn't matter for the place: a second plane
  // at depth 8 gives 4, one at -8 gives -4.
  return Ideal(RectangleOver(first.AtDepth(first.DepthOf(members[1].Origin()) / 2), members));
}

Built Envelope(const QORMathLine& axis, const Members& members) {
  if (members.size() < 2 || !AreAll(members, Kind::Cylinder)) return std::nullopt;
  const Shape& widest = *std::ranges::max_element(members, {}, &Shape::radius);
  Shape envelope = CylinderAlong(axis, widest.radius, members);
  envelope.hollow = widest.hollow;
  return envelope;
}

// Any three members give the circle; those that lie furthest apart in a pattern give it most exactly.
Built PitchCylinder(const Members& members) {
  const std::size_t count = members.size();
  if (count < 3) return std::nullopt;
  const Shape& first = members.front();
  const auto chordTo = [&](const Shape& other) {
    return (first.HasAxis() ? first.frame.Project(other.Origin()) : other.Origin()) - first.Origin();
  };
  // Of six members, 0, 2 and 4 are taken; of three, each one. For members with an axis the chords
  // lie in the plane across the first, so that holes starting at different heights still give a
  // circle.
  const QORMathVector a = chordTo(members[count / 3]), b = chordTo(members[2 * count / 3]), normal = a ^ b;
  // The norm divided by that of `a` is the distance of the third point from the chord `a`. Three
  // points in a row have no circle.
  if (normal.Norm() <= Resolution * a.Norm()) return std::nullopt;
  // The centre of the circle through three points, seen from the first. Chords (2, 0, 0) and (0,
  // 2, 0) give (1, 1, 0).
  const QORMathVector toCentre = ((b * a.SquareNorm() - a * b.SquareNorm()) ^ normal) * (0.5 / normal.SquareNorm());
  const QORMathLine axis(first.Origin() + toCentre, first.HasAxis() ? first.Direction() : normal);
  // Three members fixed the axis; this tests that the others lie on the same cylinder.
  return CylinderAbout(axis, members);
}

Built IntersectionCircle(const Members& members) {
  const Built met = members.size() == 2 ? Intersection(members[0], members[1]) : std::nullopt;
  return met && met->Is(Kind::Circle) ? met : std::nullopt;
}

}  // namespace

Shape Joined(const std::vector<Shape>& pieces) {
  // Needs at least one piece. Kinds other than cylinder and cone keep the frame and sizes of the
  // first.
  const Shape& first = pieces.front();
  Shape whole = first;
  whole.corners.clear();
  for (const Shape& piece : pieces) std::ranges::copy(piece.corners, std::back_inserter(whole.corners));
  if (!first.Is(Kind::Cylinder) && !first.Is(Kind::Cone)) return whole;
  const auto [from, to] = SpanAlong(first.Axis(), pieces);
  // `from` and `to` are counted from the origin of the first piece, so the radii must be read from
  // `first` and not from `whole`, whose frame has just moved. Pieces from 0 to 10 and from 10 to
  // 25 give a length of 25.
  whole.frame = first.frame.AtDepth(from);
  whole.radius = first.RadiusAt(from);
  if (first.Is(Kind::Cone)) whole.secondRadius = first.RadiusAt(to);
  whole.length = to - from;
  const auto addSweep = [](double sum, const Shape& piece) { return sum + piece.sweep; };
  // Two halves add up to a full turn, and a larger sum is cut to that.
  whole.sweep = std::min(std::accumulate(pieces.begin(), pieces.end(), 0.0, addSweep), 2 * QORPI);
  return whole;
}

Built Construction(QORConstructionCode code, const Members& members) {
  const auto isFreeForm = [](const Shape& each) { return each.Is(Kind::FreeForm); };
  // Must come before `first` is taken, as an empty list has no front.
  if (members.empty() || std::ranges::any_of(members, isFreeForm)) return std::nullopt;
  const Shape& first = members.front();
  // The build runs only after count and kind have been tested, so that an apex, say, is asked of a
  // cone alone.
  const auto ofA = [&](Kind kind, auto build) { return Are(members, 1, kind) ? Built(build()) : std::nullopt; };
  const auto centre = [&] { return Shape::Point(first.Origin()); };
  const auto axis = [&] { return AxisOf(members); };

  switch (code) {
    case QORConePoint: return ofA(Kind::Cone, [&] { return Shape::Point(first.Apex()); });
    case QORPlaneLinePoint: return PiercingPoint(members);
    case QORCirclePoint: return ofA(Kind::Circle, centre);
    case QORSpherePoint: return ofA(Kind::Sphere, centre);
    case QORTorusPoint: return ofA(Kind::Torus, centre);
    case QORCylinderLine: return AxisOfCylinders(members);
    case QORConeLine: return ofA(Kind::Cone, axis);
    case QORTorusLine: return ofA(Kind::Torus, axis);
    case QORRevoluteLine: return AxisOfRevolution(members);
    case QORPlanePlaneLine: return Are(members, 2, Kind::Plane) ? Intersection(first, members[1]) : std::nullopt;
    case QORConePlane: return ofA(Kind::Cone, [&] { return PlaneAcross(first, first.length / 2); });
    case QORElementsPlane: return CommonPlane(members);
    case QORMedianPlane: return MedianPlane(members);
    case QORPlaneLinePlane: return PlaneThroughLine(members, QORPI / 2);
    case QORTorusPlane: return ofA(Kind::Torus, [&] { return DiscOver(first.frame, members); });
    case QORConePlaneCircle:
      return ofA(Kind::Cone, [&] { return Intersection(first, PlaneAcross(first, first.length / 2)); });
    // Members on one axis get the cylinder around them, the others the cylinder through their
    // centres. Coaxial members that aren't all cylinders give nothing and don't fall back to the
    // latter.
    case QORElementsCylinder: return CommonAxis(members) ? Envelope(first.Axis(), members) : PitchCylinder(members);
    case QORIntersectionCircle: return IntersectionCircle(members);
    default: return std::nullopt;
  }
}

Shape PlaneAcross(const Shape& cone, double place) {
  // The wider end sets the radius, whichever it is: ends of 10 and 4 give a disc of 10 at any
  // place.
  return Shape::Disc(cone.frame.AtDepth(place), std::max(cone.radius, cone.secondRadius));
}

Built PlaneThroughLine(const Members& members, double angle) {
  const auto pair = PlaneAndLine::Among(members);
  if (!pair) return std::nullopt;
  const QORMathVector along = pair->line.Direction(), normal = pair->plane.Direction();
  // Lies in the given plane and at a right angle to the line. A line along the normal leaves that
  // product zero, so a direction of the plane stands in.
  const QORMathVector level =
      along.IsParallel(normal) ? pair->plane.frame.GetFirstDirection() : (normal ^ along).Normalized();
  // For a line along x in a plane with normal z, `level` is y. Angle 0 gives back the xy plane,
  // and a right angle turns `across` to z, giving the xz plane.
  const QORMathVector across = level * std::cos(angle) + (along ^ level) * std::sin(angle);
  return Ideal(DiscOver({pair->line.Origin(), along, across}, {pair->line}));
}

Built CylinderAbout(const QORMathLine& axis, Members members) {
  const auto runsAlong = [&](const Shape& each) {
    return each.IsPointLike() || (each.HasAxis() && each.Direction().IsParallel(axis.GetDirection()));
  };
  if (!std::ranges::all_of(members, runsAlong)) return std::nullopt;
  // Done after the test of directions, so a reference must run along the axis too. Once removed,
  // it affects neither radius nor length: a bore on the axis and four holes at 30 give radius 30.
  std::erase_if(members, [&](const Shape& each) { return axis.DistanceTo(each.Origin()) <= Resolution; });
  if (members.empty()) return std::nullopt;
  const double radius = axis.DistanceTo(members.front().Origin());
  const auto isOnIt = [&](const Shape& each) {
    return std::abs(axis.DistanceTo(each.Origin()) - radius) <= Resolution;
  };
  return std::ranges::all_of(members, isOnIt) ? Built(CylinderAlong(axis, radius, members)) : std::nullopt;
}

std::optional<QORMathLine> CommonAxis(const Members& members) {
  const auto sharesIt = [&](const Shape& each) { return AreCoaxial(each, members.front()); };
  if (members.empty() || !std::ranges::all_of(members, sharesIt)) return std::nullopt;
  return members.front().Axis();
}

}  // namespace host
