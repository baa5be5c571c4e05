/*
 * Places a drawing at a point of its geometry, and records how it stands there so that the same
 * stand can be found at another point.
 */
#include "drafting/Standoff.h"

#include "drafting/Turn.h"

namespace host {
namespace {

bool LiesToTheLeft(const Feature& drawing, const QORMathVector2D& outward) {
  return !IsCentred(drawing) && outward * DirectionOfDrawing(drawing) < -QORFunctionEpsg();
}

// Whether the drawing stands on the other side of the point; not when the point lies below it.
bool LiesBehind(const Feature& drawing, const QORMathPoint2D& point, const QORMathVector2D& outward) {
  // Both ends must lie inward: a text from -30 to -5 along `outward` is behind, one from -5 to 25
  // is not.
  return (StandingPointOf(drawing, outward) - point) * outward < -QORFunctionEpsg() &&
         (StandingPointOf(drawing, -outward) - point) * outward < QORFunctionEpsg();
}

}  // namespace

QORMathPoint2D StandingPointOf(const Feature& drawing, const QORMathVector2D& outward) {
  return LiesToTheLeft(drawing, outward) ? BoxOfDrawing(drawing)[1] : drawing.Get(DrawingPosition);
}

void StandAt(Feature& drawing, const QORMathPoint2D& point, const QORMathVector2D& outward) {
  MoveDrawing(drawing, point - StandingPointOf(drawing, outward));
}

// `offset_` needs `side_`, so `side_` must stay declared before it.
Standoff::Standoff(const Feature& drawing, const QORMathPoint2D& point, const QORMathVector2D& outward)
    : outward_(outward),
      angle_(drawing.Get(DrawingAngle)),
      side_(LiesBehind(drawing, point, outward) ? -1 : 1),
      offset_(StandingPointOf(drawing, outward * side_) - point) {}

QORMathPoint2D Standoff::PositionAt(const Feature& drawing, const QORMathPoint2D& point,
                                    const QORMathVector2D& outward) const {
  const QORMathVector2D toStand = StandingPointOf(drawing, outward * side_) - drawing.Get(DrawingPosition);
  // Mirrors the offset: (5, 2) with outward (1, 0) becomes (2, 5) for (0, 1), still 5 off and 2
  // along. `toStand` is measured on the drawing as it is now, so its new angle has to be set
  // before.
  return point + TurnedOver(offset_, outward_, outward) - toStand;
}

double Standoff::AngleAt(const QORMathVector2D& outward) const {
  return WithinHalfTurn(angle_ + outward_.GetAngleTo(outward) * QORRadianToDegree);
}

}  // namespace host
