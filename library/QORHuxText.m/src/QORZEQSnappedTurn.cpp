#include "QORZEQSnappedTurn.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double FullTurn = 360;
constexpr double FinestSnapStep = 0.001;

}  // namespace

void QORZEQSnappedTurn::Add(double step) {
  raw_ += step;
  applied_ += snapStep_ > 0 ? std::remainder(NearestSnapAngle(start_ + raw_) - (start_ + applied_), FullTurn) : step;
}

// The multiples of the step below a full turn, and the full turn itself.
double QORZEQSnappedTurn::NearestSnapAngle(double angle) const {
  const double step = std::clamp(snapStep_, FinestSnapStep, FullTurn);
  angle -= FullTurn * std::floor(angle / FullTurn);
  const double below = step * std::floor(angle / step);
  const double above = std::min(below + step, FullTurn);
  return angle - below <= above - angle ? below : above;
}
