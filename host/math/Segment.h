#pragma once

#include <algorithm>
#include <vector>

#include "math/Math.h"

namespace host {

using Points2D = std::vector<QORMathPoint2D>;

// The straight line between two points of a plane. A place on it is a length, from the first.
struct Segment2D {
  double Length() const { return from.DistanceTo(to); }
  QORMathPoint2D PointAt(double place) const { return from + (to - from).Normalized() * place; }
  double PlaceNearest(const QORMathPoint2D& point) const {
    return std::clamp((point - from) * (to - from).Normalized(), 0.0, Length());
  }
  QORMathPoint2D Nearest(const QORMathPoint2D& point) const { return PointAt(PlaceNearest(point)); }
  double DistanceTo(const QORMathPoint2D& point) const { return Nearest(point).DistanceTo(point); }
  // Not when one only ends on the other.
  bool Crosses(const Segment2D& other) const { return LiesAcross(other) && other.LiesAcross(*this); }
  // Whether the other one ends on both sides of its line.
  bool LiesAcross(const Segment2D& other) const {
    const QORMathVector2D across = (to - from).Normalized().Turned(QORPI / 2);
    const auto [low, high] = std::minmax({(other.from - from) * across, (other.to - from) * across});
    return low < -QORFunctionEpsg() && high > QORFunctionEpsg();
  }

  QORMathPoint2D from, to;
};

}  // namespace host
