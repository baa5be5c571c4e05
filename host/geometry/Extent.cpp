/*
 * Measures how far shapes reach along a line, in parameters of that line, and compares such
 * reaches. A Box is three of them, along X, Y and Z, and its tests go side by side, so that one
 * side that fails settles the answer.
 */
#include "geometry/Extent.h"

#include <algorithm>
#include <cmath>

namespace host {
namespace {

Extent OfCircle(const QORMathPoint& centre, double radius, const QORMathVector& axis, const QORMathLine& line) {
  // The cross product of two unit vectors is as long as the sine of their angle: a circle of
  // radius 5 reaches 5 to each side along a line across its axis, and 0 along the axis.
  const double middle = line.GetParameter(centre), reach = radius * (axis ^ line.GetDirection()).Norm();
  return {middle - reach, middle + reach};
}

}  // namespace

void Extent::Include(const Extent& other) {
  from = std::min(from, other.from);
  to = std::max(to, other.to);
}

bool Extent::Holds(const Extent& other) const {
  return from < other.from + QORFunctionEpsg() && other.to < to + QORFunctionEpsg();
}

bool Extent::Overlaps(const Extent& other) const {
  return from < other.to - QORFunctionEpsg() && other.from < to - QORFunctionEpsg();
}

bool Extent::CutTo(const Extent& layer, double slope) {
  if (std::abs(slope) < QORFunctionEpsg()) return layer.Holds({0, 0});
  // A negative slope swaps the ends: a layer from 2 to 6 at slope -2 gives -1 and -3, so the line
  // is inside from -3 to -1.
  const auto [first, last] = std::minmax({layer.from / slope, layer.to / slope});
  *this = {std::max(from, first), std::min(to, last)};
  return from < to;
}

bool Box::Holds(const QORMathPoint& point) const {
  const auto holds = [](const Extent& side, double place) { return side.from < place && place < side.to; };
  return holds(sides[0], point.x) && holds(sides[1], point.y) && holds(sides[2], point.z);
}

bool Box::IsMetBy(const QORMathLine& line) const {
  const QORMathPoint& start = line.GetOrigin();
  const QORMathVector& way = line.GetDirection();
  Extent met = Everywhere;
  const auto cut = [&](const Extent& side, double from, double slope) {
    return met.CutTo({side.from - from, side.to - from}, slope);
  };
  return cut(sides[0], start.x, way.x) && cut(sides[1], start.y, way.y) && cut(sides[2], start.z, way.z);
}

bool Box::Touches(const Box& other) const {
  return std::ranges::equal(sides, other.sides,
                            [](const Extent& a, const Extent& b) { return a.from < b.to && b.from < a.to; });
}

Extent ExtentAlong(const Shape& shape, const QORMathLine& line) {
  if (!shape.corners.empty()) {
    const auto place = [&](const QORMathPoint& corner) { return line.GetParameter(corner); };
    const auto [first, last] = std::ranges::minmax_element(shape.corners, {}, place);
    return {place(*first), place(*last)};
  }
  const double middle = line.GetParameter(shape.Origin());
  if (shape.Is(Shape::Kind::Sphere)) return {middle - shape.radius, middle + shape.radius};
  Extent extent = OfCircle(shape.Origin(), shape.radius, shape.Direction(), line);
  if (shape.Is(Shape::Kind::Torus)) return {extent.from - shape.secondRadius, extent.to + shape.secondRadius};
  // The circles at both ends bound the shape: for a length of 10, measured along its own axis from
  // its origin, they give 0 and 10.
  extent.Include(OfCircle(shape.Axis().GetPoint(shape.length), shape.RadiusAt(shape.length), shape.Direction(), line));
  return extent;
}

Extent ExtentAlong(const std::vector<Shape>& shapes, const QORMathLine& line) {
  // Turned inside out, so that the first shape sets both ends. Without shapes it stays so.
  Extent extent{QORMathInfinite, -QORMathInfinite};
  for (const Shape& shape : shapes) extent.Include(ExtentAlong(shape, line));
  return extent;
}

}  // namespace host
