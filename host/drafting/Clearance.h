#pragma once

#include "drafting/DraftingStore.h"

namespace host {

// What a drawing covers in its view, upright to that.
struct CoveredArea {
  explicit CoveredArea(const Feature& drawing);

  QORMathPoint2D from, to;
};

// Puts a drawing beside its geometry, away from that: to the left of the point it ends there, else it begins there.
void StandAt(Feature& drawing, const QORMathPoint2D& point, const QORMathVector2D& outward);
// The point by which it stands there.
QORMathPoint2D StandingPointOf(const Feature& drawing, const QORMathVector2D& outward);
// Moves a drawing that the program has placed in that direction, to where it covers no other. Returns the way.
QORMathVector2D StepAside(Feature& drawing, const QORMathVector2D& direction);
// Along a surface, to the right or down: so no leader to that crosses another text.
QORMathVector2D AlongSurface(const QORMathVector2D& outward);

// The way that leads as far off one surface as the given one off another, and as far along it.
template <class Vector>
Vector TurnedOver(const Vector& way, const Vector& outward, const Vector& toOutward) {
  const Vector across = outward - toOutward;
  const double square = across * across;
  return square < QOREpsg ? way : way - across * (2 * (way * across) / square);
}

}  // namespace host
