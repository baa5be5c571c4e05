#include "geometry/Chain.h"

#include <deque>

namespace host {
namespace {

bool HasEnds(const Shape& edge) {
  return edge.Is(Shape::Kind::Line) || (edge.Is(Shape::Kind::Circle) && !edge.IsClosed());
}
double LengthOf(const Shape& edge) { return edge.Is(Shape::Kind::Line) ? edge.length : edge.radius * edge.sweep; }
bool Coincide(const QORMathPoint& a, const QORMathPoint& b) { return a.DistanceTo(b) < Resolution; }

// False when the edge meets neither end.
bool Extend(std::deque<QORMathPoint>& corners, const Shape& edge) {
  const Points ends = edge.Boundary();
  for (const int near : {0, 1}) {
    if (Coincide(ends[near], corners.back())) return corners.push_back(ends[1 - near]), true;
    if (Coincide(ends[near], corners.front())) return corners.push_front(ends[1 - near]), true;
  }
  return false;
}

// A closed chain comes back to its first corner, and to no other.
bool Branches(const std::deque<QORMathPoint>& corners) {
  for (std::size_t a = 0; a < corners.size(); ++a)
    for (std::size_t b = a + 1; b < corners.size() - (a == 0); ++b)
      if (Coincide(corners[a], corners[b])) return true;
  return false;
}

}  // namespace

std::optional<Shape> ChainOf(std::vector<Shape> edges) {
  if (edges.size() == 1 && edges.front().Dimension() == 1) return edges.front();
  if (edges.empty() || !std::ranges::all_of(edges, HasEnds)) return std::nullopt;

  std::deque<QORMathPoint> corners{edges.front().Boundary().front()};
  double length = 0;
  for (const Shape& edge : edges) length += LengthOf(edge);
  while (!edges.empty()) {
    const auto next = std::ranges::find_if(edges, [&](const Shape& edge) { return Extend(corners, edge); });
    if (next == edges.end()) return std::nullopt;
    edges.erase(next);
  }
  if (Branches(corners)) return std::nullopt;

  if (corners.front().DistanceTo(corners.back()) > length - Resolution)
    return Shape::Line(corners.front(), corners.back());
  return Shape{.kind = Shape::Kind::FreeForm,
               .frame = {corners.front(), QORMathK},
               .length = length,
               .corners = {corners.begin(), corners.end()}};
}

}  // namespace host
