#pragma once

#include "drafting/DraftingStore.h"

namespace host {

// Puts a drawing beside its geometry, on the outward side of the point: to the left of the point the text ends there,
// else it begins there.
void StandAt(Feature& drawing, const QORMathPoint2D& point, const QORMathVector2D& outward);
// The point of the drawing that `StandAt` puts there.
QORMathPoint2D StandingPointOf(const Feature& drawing, const QORMathVector2D& outward);

// How a drawing stands to a point of its geometry that looks in that direction: off it or, at a hole, behind it.
class Standoff {
public:
  Standoff(const Feature& drawing, const QORMathPoint2D& point, const QORMathVector2D& outward);
  // The position of the drawing when it stands in the same way to another point.
  QORMathPoint2D PositionAt(const Feature& drawing, const QORMathPoint2D& point, const QORMathVector2D& outward) const;
  // The angle of the drawing there, when it is read along its geometry.
  double AngleAt(const QORMathVector2D& outward) const;

private:
  QORMathVector2D outward_;
  double angle_;
  double side_;
  QORMathVector2D offset_;
};

// The way that leads as far off one surface as the given one off another, and as far along it.
template <class Vector>
Vector TurnedOver(const Vector& way, const Vector& outward, const Vector& toOutward) {
  const Vector across = outward - toOutward;
  const double square = across * across;
  return square < QOREpsg ? way : way - across * (2 * (way * across) / square);
}

}  // namespace host
