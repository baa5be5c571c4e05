#include "drafting/Turn.h"

#include <cmath>

namespace host {

double WithinHalfTurn(double degrees) {
  const double rest = std::remainder(degrees, 360);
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
  const QORMathVector2D besideUp(upNow.y, -upNow.x);
  const bool isOver = (right ^ up) * (now.right ^ now.up) < -QORFunctionEpsg();
  const QORMathVector2D nearest = (isOver ? rightNow - besideUp : rightNow + besideUp).Normalized();
  if (nearest.Norm() == 0) return {};
  return {nearest, isOver ? QORMathVector2D(nearest.y, -nearest.x) : QORMathVector2D(-nearest.y, nearest.x)};
}

bool Sight::ShowsSameNormal(const Sight& other) const {
  const auto normalOf = [](const Sight& sight) {
    return QORMathVector(sight.right.z, sight.up.z, (sight.right ^ sight.up).z);
  };
  return (normalOf(*this) - normalOf(other)).Norm() <= QORFunctionEpsg();
}

Sight Sight::After(const Turn& turn) const {
  Sight left;
  left.right = right * turn.right.x + up * turn.up.x;
  left.up = right * turn.right.y + up * turn.up.y;
  return left;
}

}  // namespace host
