/*
 * Joins edges into one curve. ChainOf starts from a single corner and lets Extend add one edge
 * after another at either end of the list, so the order of the edges doesn't matter. It gives
 * nothing when an edge has no ends, fits nowhere or leads to a corner that was passed before.
 */
#include "geometry/Chain.h"

#include <algorithm>
#include <deque>

namespace host {
namespace {

bool IsCurve(const Shape& edge) { return edge.Dimension() == 1 || IsChain(edge); }
bool Coincide(const QORMathPoint& a, const QORMathPoint& b) { return a.DistanceTo(b) < Resolution; }
bool HasEnds(const Shape& edge) {
  return IsCurve(edge) && !(edge.Is(Shape::Kind::Circle) && edge.IsClosed()) &&
         !Coincide(edge.Boundary().front(), edge.Boundary().back());
}
double LengthOf(const Shape& edge) { return edge.Is(Shape::Kind::Circle) ? edge.radius * edge.sweep : edge.length; }

// False when the edge meets neither end.
bool Extend(std::deque<QORMathPoint>& corners, const Shape& edge) {
  Points added = edge.Boundary();
  // The second turn tries the edge backwards. The shared corner is left out, so that it is listed
  // once: A, B and an edge from C to B give A, B, C.
  for (int turn = 0; turn < 2; ++turn, std::ranges::reverse(added)) {
    if (Coincide(added.front(), corners.back()))
      return corners.insert(corners.end(), added.begin() + 1, added.end()), true;
    if (Coincide(added.back(), corners.front()))
      return corners.insert(corners.begin(), added.begin(), added.end() - 1), true;
  }
  return false;
}

// A closed chain comes back to its first corner, and to no other.
bool Branches(const std::deque<QORMathPoint>& corners) {
  // For the first corner the last one is skipped: A, B, C, A is a closed chain and no branch.
  for (std::size_t a = 0; a < corners.size(); ++a)
    for (std::size_t b = a + 1; b < corners.size() - (a == 0); ++b)
      if (Coincide(corners[a], corners[b])) return true;
  return false;
}

}  // namespace

std::optional<Shape> ChainOf(std::vector<Shape> edges) {
  if (edges.size() == 1 && IsCurve(edges.front())) return edges.front();
  if (edges.empty() || !std::ranges::all_of(edges, HasEnds)) return std::nullopt;

  // The first edge stays in the list; the loop adds it at once, as it begins at this corner.
  std::deque<QORMathPoint> corners{edges.front().Boundary().front()};
  double length = 0;
  for (const Shape& edge : edges) length += LengthOf(edge);
  while (!edges.empty()) {
    // The search changes `corners`: it stops at the first edge that Extend could add, and just
    // that one is erased.
    const auto next = std::ranges::find_if(edges, [&](const Shape& edge) { return Extend(corners, edge); });
    if (next == edges.end()) return std::nullopt;
    edges.erase(next);
  }
  if (Branches(corners)) return std::nullopt;

  // Lines of 3 and 4 that continue each other span 7, their whole length, and become one line. At
  // a right angle they span 5 and stay a chain.
  if (corners.front().DistanceTo(corners.back()) > length - Resolution)
    return Shape::Line(corners.front(), corners.back());
  Shape chain = ChainThrough({corners.begin(), corners.end()});
  // ChainThrough measures straight from corner to corner, which is too short for arcs.
  chain.length = length;
  return chain;
}

// Needs at least one corner, and a length above 0 for IsChain to hold.
Shape ChainThrough(const Points& corners) {
  Shape chain{.kind = Shape::Kind::FreeForm, .frame = {corners.front(), QORMathK}, .corners = corners};
  for (std::size_t each = 1; each < corners.size(); ++each) chain.length += corners[each - 1].DistanceTo(corners[each]);
  return chain;
}

}  // namespace host
