#include "geometry/Extent.h"

#include <algorithm>

namespace host {
namespace {

Extent OfCircle(const QORMathPoint& centre, double radius, const QORMathVector& axis, const QORMathLine& line) {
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
  extent.Include(OfCircle(shape.Axis().GetPoint(shape.length), shape.RadiusAt(shape.length), shape.Direction(), line));
  return extent;
}

Extent ExtentAlong(const std::vector<Shape>& shapes, const QORMathLine& line) {
  Extent extent{QORMathInfinite, -QORMathInfinite};
  for (const Shape& shape : shapes) extent.Include(ExtentAlong(shape, line));
  return extent;
}

}  // namespace host
