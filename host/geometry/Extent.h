#pragma once

#include <array>

#include "geometry/Shape.h"

namespace host {

// From where to where a shape reaches along a line, in parameters of that. What is round counts as if it were closed.
struct Extent {
  void Include(const Extent& other);
  bool Holds(const Extent& other) const;
  // More than by touching it.
  bool Overlaps(const Extent& other) const;
  // Of a line, only what lies in a layer: the line begins at 0 of that, and crosses it with this slope. False when
  // nothing is left.
  bool CutTo(const Extent& layer, double slope);

  double from, to;
};

inline constexpr Extent Everywhere{-QORMathInfinite, QORMathInfinite};

// Tells fast what is far from a shape: from where to where this reaches along X, Y and Z.
struct Box {
  bool Holds(const QORMathPoint& point) const;
  bool IsMetBy(const QORMathLine& line) const;
  bool Touches(const Box& other) const;

  std::array<Extent, 3> sides{Everywhere, Everywhere, Everywhere};
};
// Of what reaches that far along a line.
template <class Reach>
Box BoxOf(Reach reach) {
  return {{reach(QORMathLine(QORMathO, QORMathI)), reach(QORMathLine(QORMathO, QORMathJ)),
           reach(QORMathLine(QORMathO, QORMathK))}};
}

Extent ExtentAlong(const Shape& shape, const QORMathLine& line);
Extent ExtentAlong(const std::vector<Shape>& shapes, const QORMathLine& line);

}  // namespace host
