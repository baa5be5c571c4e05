#pragma once

#include "math/Math.h"

namespace host {

// Where the directions of a view lead once the view was turned, perhaps over, or once something has turned in it.
struct Turn {
  QORMathVector2D operator()(const QORMathVector2D& direction) const { return right * direction.x + up * direction.y; }
  bool IsNone() const { return (right - QORMathVector2D(1, 0)).Norm() <= QORFunctionEpsg() && !IsOver(); }
  bool IsOver() const { return right.x * up.y < right.y * up.x; }
  double Angle() const { return QORMathVector2D(1, 0).GetAngleTo(right); }

  QORMathVector2D right{1, 0}, up{0, 1};
};

// Degrees above -180 up to 180.
double WithinHalfTurn(double degrees);

// The right and up directions of a view, in the own axes of something that it shows.
struct Sight {
  Sight() = default;
  Sight(const QORMathPlane& view, const QORMathPlane& axes);

  bool IsUnknown() const { return right.Norm() == 0; }
  // The turn in the view from this sight to the present one. Of a turn out of the view's plane, the nearest one within
  // the plane.
  Turn To(const Sight& now) const;

  QORMathVector right, up;
};

}  // namespace host
