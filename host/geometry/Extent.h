#pragma once

#include "geometry/Shape.h"

namespace host {

// From where to where a shape reaches along a line, in parameters of that. What is round counts as if it were closed.
struct Extent {
  void Include(const Extent& other);
  bool Holds(const Extent& other) const;
  // More than by touching it.
  bool Overlaps(const Extent& other) const;

  double from, to;
};
Extent ExtentAlong(const Shape& shape, const QORMathLine& line);
Extent ExtentAlong(const std::vector<Shape>& shapes, const QORMathLine& line);

}  // namespace host
