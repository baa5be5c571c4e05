#pragma once

// The exact shapes of vertices, edges and faces, and what can be measured on them. Millimetres and radians.

#include <optional>
#include <vector>

#include "math/Math.h"

namespace host {

using Points = std::vector<QORMathPoint>;

// An arrow that ends at least so far from the edge of a face tells which face it means.
inline constexpr double ClearOfEdge = 3;

struct Shape {
  enum class Kind { Point, Line, Circle, Plane, Cylinder, Cone, Sphere, Torus, FreeForm };

  static Shape Point(const QORMathPoint& point);
  static Shape Line(const QORMathPoint& from, const QORMathPoint& to);
  static Shape Circle(const QORMathPlane& plane, double radius);
  // The normal of the plane is the outward side.
  static Shape Polygon(const QORMathPlane& plane, Points corners);
  // With an inner radius, a ring.
  static Shape Disc(const QORMathPlane& plane, double radius, double innerRadius = 0);
  // From the base along its normal.
  static Shape Cylinder(const QORMathPlane& base, double radius, double length);
  static Shape Cone(const QORMathPlane& base, double radius, double endRadius, double length);
  static Shape Sphere(const QORMathPoint& centre, double radius);
  static Shape Torus(const QORMathPlane& plane, double radius, double tubeRadius);

  bool Is(Kind other) const { return kind == other; }
  // 0 for a point, 1 for a curve, 2 for a surface.
  int Dimension() const;
  // The shape goes all the way round its axis.
  bool IsClosed() const;
  // The shape looks the same from all sides of the normal of its frame.
  bool IsRoundAbout() const;
  // Lines and all that is round, but for spheres.
  bool HasAxis() const;
  bool IsRoundHole() const { return hollow && HasAxis() && IsClosed(); }
  // Of a bore, a pin or a taper.
  bool IsRoundWall() const { return Is(Kind::Cylinder) || Is(Kind::Cone); }
  bool IsFlatFace() const { return Is(Kind::Plane) && !isIdeal; }
  // A sphere counts as its centre.
  bool IsPointLike() const { return Is(Kind::Point) || Is(Kind::Sphere); }

  const QORMathPoint& Origin() const { return frame.GetOrigin(); }
  // The normal of a plane, the direction of a line or of an axis.
  QORMathVector Direction() const { return frame.GetNormal(); }
  QORMathLine Axis() const { return {Origin(), Direction()}; }
  // The middle of the shape: on the axis of what is round, the mean of the corners of what is flat.
  QORMathPoint Centre() const;

  // Of a cone. Its angle is the full one; places on the axis count from the origin.
  QORMathPoint Apex() const;
  double ConeAngle() const;
  double RadiusAt(double place) const;
  double PlaceOfRadius(double wanted) const;

  // The corners of a planar face in order; of a curved one two opposite points on each end, or four around it; the
  // ends of an open curve.
  Points Boundary() const;
  // A point that lies on the shape, well inside its bounds.
  QORMathPoint PointOn() const;
  // The nearest point of the shape; the outline of a planar face is no limit.
  QORMathPoint Nearest(const QORMathPoint& point) const;
  // For a point in the plane of a planar face: the nearest that the face really has. Any other point stays.
  QORMathPoint WithinOutline(const QORMathPoint& point) const;
  // The nearest point that the shape really has, and whether the given point is one of the shape's own.
  QORMathPoint NearestWithin(const QORMathPoint& point) const { return WithinOutline(Nearest(point)); }
  bool Holds(const QORMathPoint& point) const { return QORIsNoLength(NearestWithin(point).DistanceTo(point)); }
  // The point that the shape really has and that is seen on the line of sight, or nearest to it. `IsSeenNearer` chooses
  // among several.
  QORMathPoint SeenAlong(const QORMathLine& sight) const;
  // Where the shape meets the plane, near the point; nothing when they don't meet.
  std::optional<QORMathPoint> MetInPlane(const QORMathPlane& plane, const QORMathPoint& near) const;
  // The direction away from the material, at or near the point.
  QORMathVector OutwardAt(const QORMathPoint& point) const;

  Kind kind = Kind::Point;
  // The frame's origin is the point, the centre, or where the line or axis begins; its normal is `Direction`.
  QORMathPlane frame;
  double radius = 0;         // of a cone at its origin; of a torus the large one; of a planar face without corners
  double secondRadius = 0;   // of a cone at its end; of a torus the small one; of a ring the inner one
  double length = 0;         // along the line or axis
  double sweep = 2 * QORPI;  // about the axis, from the first direction of the frame
  bool hollow = false;       // the material lies outside: a hole, not a pin
  bool isIdeal = false;      // a plane in the air has no outside: its normal may point either way
  bool facesAxis = false;    // a torus that rounds a corner, as at the mouth of a hole, on the side of its axis
  Points corners;            // of a planar or free-form face
};

Shape operator*(const QORMathTransformation& transformation, Shape shape);

// Whether a point is seen nearer to the line of sight than another; or as near, but nearer to where the line begins; or
// as near to the beginning too, but in front, where the line leads.
bool IsSeenNearer(const QORMathLine& sight, const QORMathPoint& point, const QORMathPoint& than);

// The way or its opposite: to the right or, where neither leads there, upwards.
QORMathVector2D Rightwards(const QORMathVector2D& way);
// Whether the view looks along a flat face, which then is seen as a line; and the way along the line, the same from
// both sides.
bool IsSeenAsLine(const Shape& face, const QORMathPlane& view);
QORMathVector AlongLineSeen(const Shape& face, const QORMathPlane& view);

// The distance between points, and between parallel planes, lines and axes in any mix. A sphere counts as its centre.
std::optional<double> Distance(const Shape& a, const Shape& b);
// The angle between the directions, 0 to pi. Points, spheres and free-form faces have none.
std::optional<double> Angle(const Shape& a, const Shape& b);

// The shapes are compared, not their normals: a line is parallel to a plane when it runs along the plane.
bool AreParallel(const Shape& a, const Shape& b);
bool AreOrthogonal(const Shape& a, const Shape& b);
bool AreCoplanar(const Shape& a, const Shape& b);
bool AreCoaxial(const Shape& a, const Shape& b);
bool AreConcentric(const Shape& a, const Shape& b);
// Planes whose normals point against each other.
bool AreFacing(const Shape& a, const Shape& b);
// Equal parts of cylinders, side by side, that are turned towards or away from each other.
bool AreEndsOfSlot(const Shape& a, const Shape& b);
// Whether the diameter of one surface, or the width between two, is that of a hole or slot and not of a shaft or wall;
// nothing when it is neither.
std::optional<bool> IsInnerSize(const Shape& first, const Shape& last);
// Pieces of one plane, cylinder, cone, sphere or torus, with the same outward side.
bool LieOnOneSurface(const Shape& a, const Shape& b);

// Two planes meet in a line; a plane and a line or axis in a point; a cone and a plane across it, a coaxial cylinder
// or a coaxial cone in a circle.
std::optional<Shape> Intersection(const Shape& a, const Shape& b);
// Where the shape meets a plane: the ends of an open cut or the extremes of a closed one, the point that lies further
// along the plane's first direction first. One point for a point or a line across the plane; none when it misses.
Points Cut(const Shape& shape, const QORMathPlane& plane);

}  // namespace host
