/*
 * Reduces shapes to what fixes them, and works out what two of them fix together. With puts the
 * two in ascending order of class, and StillMovable hands them to the helper for the lower one,
 * which returns what is still free to move. When nothing is, the result is Complex, a full frame.
 * The order of the enumerators is therefore part of the logic: the helpers rely on which classes
 * can still reach them.
 */
#include "geometry/ReferenceGeometry.h"

namespace {

using Reference = QORRGEObject;
using enum QORRGEObject::Class;

bool AreOneLine(const QORMathLine& a, const QORMathLine& b) {
  return a.GetDirection().IsParallel(b.GetDirection()) && QORIsNoLength(a.DistanceTo(b.GetOrigin()));
}

Reference Revolution(const QORMathPoint& point, const QORMathVector& direction) {
  return {.kind = Revolute, .point = point, .line = {point, direction}};
}

// A line, in the plane that also holds the other direction.
Reference Prism(const QORMathLine& line, const QORMathVector& across) {
  return {.kind = Prismatic, .line = line, .plane = {line.GetOrigin(), line.GetDirection(), across}};
}

Reference Prism(const QORMathLine& line, const QORMathPlane& plane) {
  return Prism({plane.Project(line.GetOrigin()), line.GetDirection()}, plane.GetNormal() ^ line.GetDirection());
}

QORMathPoint AnchorOf(const Reference& each) {
  return each.HasPoint() ? each.point : each.HasLine() ? each.line.GetOrigin() : each.plane.GetOrigin();
}

QORMathVector DirectionOf(const Reference& each) {
  return each.HasLine() ? each.line.GetDirection() : each.plane.GetNormal();
}

// A sphere has no direction, so the other one gives it. Two spheres don't get here, as WithPoint
// answers any such pair.
Reference Fixed(const Reference& a, const Reference& b) {
  const QORMathPoint point = AnchorOf(a);
  const QORMathVector direction = DirectionOf(a.kind == Spherical ? b : a);
  return {Complex, point, {point, direction}, {point, direction, AnchorOf(b) - point}};
}

// Centres at z = 0 and z = 10 on the z axis leave a turn about that axis. An axis through the
// point keeps its turn but loses its slide; a prismatic partner allows only a slide, which the
// point stops.
std::optional<Reference> WithPoint(const QORMathPoint& point, const Reference& other) {
  if (other.kind == Spherical)
    return QORIsNoLength(point.DistanceTo(other.point)) ? other : Revolution(point, other.point - point);
  if (other.kind == Planar) return Revolution(point, other.plane.GetNormal());
  if (other.kind == Prismatic || !QORIsNoLength(other.line.DistanceTo(point))) return std::nullopt;
  return Revolution(point, other.line.GetDirection());
}

std::optional<Reference> WithLine(const Reference& own, const Reference& other) {
  const QORMathLine& line = own.line;
  if (other.kind == Planar) {
    // A line along the plane can still slide; one upright on it can turn about the point where it
    // pierces the plane; one aslant can do neither.
    if (line.GetDirection().IsOrthogonal(other.plane.GetNormal())) return Prism(line, other.plane);
    if (!line.GetDirection().IsParallel(other.plane.GetNormal())) return std::nullopt;
    return Revolution(other.plane.Project(line.GetOrigin()), line.GetDirection());
  }
  if (AreOneLine(line, other.line)) return other.kind == Cylindrical ? own : other;
  if (other.kind == Revolute || !line.GetDirection().IsParallel(other.line.GetDirection())) return std::nullopt;
  // Axes along z at x = 0 and x = 20 can only slide together: the line stays on the first, in the
  // plane through both.
  return other.kind == Prismatic ? other : Prism(line, other.line.GetOrigin() - line.GetOrigin());
}

std::optional<Reference> WithPlane(const QORMathPlane& plane, const Reference& other) {
  if (other.kind == Planar) {
    // Planes that cross leave only a slide along their common line.
    if (QORMathLine line; plane.Intersect(other.plane, line) == 1) return Prism(line, plane);
    // Halfway to the other plane: z = 0 and z = 10 give z = 5.
    return Reference{.kind = Planar, .plane = plane.AtDepth(plane.DepthOf(other.plane.GetOrigin()) / 2)};
  }
  const QORMathVector& direction = other.line.GetDirection();
  const bool keeps =
      other.kind == Prismatic ? direction.IsOrthogonal(plane.GetNormal()) : direction.IsParallel(plane.GetNormal());
  return keeps ? std::optional(other) : std::nullopt;
}

// Nothing when no move is left. The classes come in ascending order.
std::optional<Reference> StillMovable(const Reference& low, const Reference& high) {
  if (high.kind == Complex) return std::nullopt;
  if (low.kind == Spherical) return WithPoint(low.point, high);
  if (low.kind == Cylindrical) return WithLine(low, high);
  if (low.kind == Planar) return WithPlane(low.plane, high);
  // Only Prismatic and Revolute are left here. Two slides need just the same direction, two turns
  // the same axis, and one of each has no move in common.
  const bool keeps = low.kind == high.kind && low.line.GetDirection().IsParallel(high.line.GetDirection()) &&
                     (low.kind == Prismatic || AreOneLine(low.line, high.line));
  return keeps ? std::optional(low) : std::nullopt;
}

}  // namespace

QORRGEObject QORRGEObject::Of(const host::Shape& shape) {
  using Kind = host::Shape::Kind;
  switch (shape.kind) {
    case Kind::Point:
    case Kind::Sphere: return {.kind = Spherical, .point = shape.Origin()};
    case Kind::Line:
    case Kind::Cylinder: return {.kind = Cylindrical, .line = shape.Axis()};
    case Kind::Plane: return {.kind = Planar, .plane = shape.frame};
    case Kind::Cone: return Revolution(shape.Apex(), shape.Direction());
    case Kind::Circle:
    case Kind::Torus: return Revolution(shape.Origin(), shape.Direction());
    default: return {};
  }
}

QORRGEObject QORRGEObject::With(const QORRGEObject& other) const {
  if (kind == Unknown || other.kind == Unknown) return {};
  const auto movable = kind <= other.kind ? StillMovable(*this, other) : StillMovable(other, *this);
  // Fixed gets the two in the caller's order, not the sorted one, so the frame starts at this
  // object's anchor. An object that is already Complex keeps its frame.
  return movable ? *movable : kind == Complex ? *this : Fixed(*this, other);
}

int QORMathGeometry::GetKind() const {
  // Prismatic counts as a line though it also has a plane, and Complex as a point though it has
  // all three.
  return reference_.kind == Planar ? Plane : reference_.HasLine() && reference_.kind != Complex ? Line : Point;
}

HRESULT QORMathGeometry::FillPlane(QORMathPlane& plane) const {
  return GetKind() == Plane ? GiveValue(&plane, reference_.plane) : E_FAIL;
}

HRESULT QORMathGeometry::FillLine(QORMathLine& line) const {
  return GetKind() == Line ? GiveValue(&line, reference_.line) : E_FAIL;
}

HRESULT QORMathGeometry::FillPoint(QORMathPoint& point) const {
  return GetKind() == Point ? GiveValue(&point, reference_.point) : E_FAIL;
}
