#pragma once

#include "geometry/Shape.h"

namespace host {

// A move, and after it a mirror if there is one.
struct Motion {
  QORMathPoint operator()(const QORMathPoint& point) const;
  QORMathVector operator()(const QORMathVector& vector) const;
  // The same coordinates in the moved plane lead to the images; so in a mirror its normal is turned round.
  QORMathPlane operator()(const QORMathPlane& plane) const;
  // The material stays on its side.
  Shape operator()(const Shape& shape) const;

  QORMathTransformation move = {};
  std::optional<QORMathPlane> mirror = {};
};

}  // namespace host
