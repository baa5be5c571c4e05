#pragma once

#include "component/Result.h"
#include "geometry/Shape.h"

// What fixes a shape or a group of shapes in space. Its class says which moves leave it as it is.
struct QORRGEObject {
  enum Class { Spherical, Cylindrical, Planar, Prismatic, Revolute, Complex, Unknown };

  static QORRGEObject Of(const host::Shape& shape);
  // Of both together. Two parallel planes give their median plane.
  QORRGEObject With(const QORRGEObject& other) const;

  bool HasPoint() const { return kind == Spherical || kind == Revolute || kind == Complex; }
  bool HasLine() const { return kind != Spherical && kind != Planar && kind != Unknown; }
  bool HasPlane() const { return kind == Planar || kind == Prismatic || kind == Complex; }

  Class kind = Unknown;
  QORMathPoint point;
  QORMathLine line;
  QORMathPlane plane;
};

// A point, a line or a plane. Only the `Fill` of what it is succeeds; the others write nothing.
class QORMathGeometry {
public:
  enum Kind { Point, Line, Plane };

  // A plane for planar geometry, a line for what has an axis, else a point. The class must be known.
  explicit QORMathGeometry(const QORRGEObject& reference) : reference_(reference) {}

  int GetKind() const;
  HRESULT FillPlane(QORMathPlane& plane) const;
  HRESULT FillLine(QORMathLine& line) const;
  HRESULT FillPoint(QORMathPoint& point) const;

private:
  QORRGEObject reference_;
};
