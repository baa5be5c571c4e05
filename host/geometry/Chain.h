#pragma once

// Curves made of several edges.

#include "geometry/Shape.h"

namespace host {

// The curve along edges, in any order, that meet end to end without a branch; nothing for any others. One edge, and
// straight ones that continue each other, give a shape of their kind; the rest gives a chain.
std::optional<Shape> ChainOf(std::vector<Shape> edges);
Shape ChainThrough(const Points& corners);

// A chain is a free form with a length. Its corners are the points where its edges begin and end, in order.
inline bool IsChain(const Shape& shape) { return shape.Is(Shape::Kind::FreeForm) && shape.length > 0; }

}  // namespace host
