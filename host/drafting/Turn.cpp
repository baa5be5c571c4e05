/*
 * Finds how a view has turned by comparing its right and up directions, both taken in the axes of
 * what it shows.
 */
#include "drafting/Turn.h"

#include <cmath>

namespace host {

double WithinHalfTurn(double degrees) {
  const double rest = std::remainder(degrees, 360);
  // The remainder may be -180, which becomes 180: 540 gives -180, then 180.
  return rest > QORFunctionEpsg() - 180 ? rest : rest + 360;
}

Sight::Sight(const QORMathPlane& view, const QORMathPlane& axes) {
  const auto inAxes = [&](const QORMathVector& direction) -> QORMathVector {
    return {direction * axes.GetFirstDirection(), direction * axes.GetSecondDirection(), direction * axes.GetNormal()};
  };
  right = inAxes(view.GetFirstDirection());
  up = inAxes(view.GetSecondDirection());
}

Turn Sight::To(const Sight& now) const {
  const QORMathVector2D rightNow(right * now.right, right * now.up), upNow(up * now.right, up * now.up);
  // Up turned back by a quarter; added to right it evens out both directions, and subtracted when
  // the view was turned over.
  const QORMathVector2D besideUp(upNow.y, -upNow.x);
  const bool isOver = (right ^ up) * (now.right ^ now.up) < -QORFunctionEpsg();
  const QORMathVector2D nearest = (isOver ? rightNow - besideUp : rightNow + besideUp).Normalized();
  if (nearest.Norm() == 0) return {};
  return {nearest, isOver ? QORMathVector2D(nearest.y, -nearest.x) : QORMathVector2D(-nearest.y, nearest.x)};
}

}  // namespace host
