/*
 * Measures and compares rectangles that may be turned. Corner 0 is the origin, 1 lies along, 2
 * across and 3 opposite, and the functions rely on that order. Overlap first compares upright
 * spans through LieFarApart and only then projects onto the directions of the sides. DistanceTo
 * and LengthWithin treat the two directions separately and combine the results.
 */
#include "drafting/Area.h"

#include <algorithm>
#include <array>
#include <ranges>

namespace host {
namespace {

struct Span {
  // The places are scaled by the length of the axis, so a caller with a longer axis has to scale
  // its tolerance.
  Span(const Area& area, const QORMathVector2D& axis) {
    for (const QORMathPoint2D& corner : area) {
      const double place = (corner - QORMathPoint2D()) * axis;
      from = std::min(from, place);
      to = std::max(to, place);
    }
  }
  // Upright to the view. Nothing is asked more often.
  Span(const Area& area, double QORMathPoint2D::*place)
      : from(std::min(std::min(area[0].*place, area[1].*place), std::min(area[2].*place, area[3].*place))),
        to(std::max(std::max(area[0].*place, area[1].*place), std::max(area[2].*place, area[3].*place))) {}

  // Spans that only touch, or overlap by less than the tolerance, count as apart.
  bool EndsBefore(const Span& other) const { return to < other.from + QORFunctionEpsg(); }
  bool LiesApartFrom(const Span& other) const { return EndsBefore(other) || other.EndsBefore(*this); }

  // Inverted at first, so that the first corner sets both ends.
  double from = QORMathInfinite, to = -QORMathInfinite;
};

}  // namespace

Area WithMargin(const Area& area, double along, double across) {
  const QORMathVector2D ahead = (area[1] - area[0]).Normalized() * along,
                        up = (area[2] - area[0]).Normalized() * across;
  // With margins 2 and 1, an area from (0,0) to (10,4) grows to one from (-2,-1) to (12,5).
  return {area[0] - ahead - up, area[1] + ahead - up, area[2] - ahead + up, area[3] + ahead + up};
}

Area Round(const Areas& areas) {
  // Without areas these infinite corners are returned, with low above high.
  QORMathPoint2D low(QORMathInfinite, QORMathInfinite), high(-QORMathInfinite, -QORMathInfinite);
  for (const QORMathPoint2D& corner : areas | std::views::join) {
    low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
    high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
  }
  return {low, {high.x, low.y}, {low.x, high.y}, high};
}

bool LieFarApart(const Area& one, const Area& other) {
  // True proves a gap. False proves no overlap when an area is turned, since only its upright
  // bounds are compared.
  return Span(one, &QORMathPoint2D::x).LiesApartFrom({other, &QORMathPoint2D::x}) ||
         Span(one, &QORMathPoint2D::y).LiesApartFrom({other, &QORMathPoint2D::y});
}

double DistanceTo(const Area& area, const QORMathPoint2D& point) {
  const Segment2D along{area[0], area[1]}, across{area[0], area[2]};
  // The nearest places on both edges add up to the nearest point of the area, so a point inside
  // gives 0. For 10 by 4 at the origin, (13,8) leads to (10,4) and a distance of 5.
  return (along.Nearest(point) + (across.Nearest(point) - area[0])).DistanceTo(point);
}

double LengthWithin(const Area& area, const Segment2D& line) {
  // The stretch still inside, as distances from the line's start; each direction can only shorten
  // it. A line from (-5,2) to (20,2) through 10 by 4 at the origin keeps 5 to 15, so 10.
  double from = 0, to = line.Length();
  const QORMathVector2D ahead = (line.to - line.from).Normalized();
  for (const std::size_t corner : {1, 2}) {
    const QORMathVector2D side = (area[corner] - area[0]).Normalized();
    const double start = (line.from - area[0]) * side, end = (area[corner] - area[0]) * side, speed = ahead * side;
    // Also keeps the divisions below away from zero.
    if (QORIsNoLength(speed)) {
      // Along an edge, it runs beside the area.
      if (start < Resolution || start > end - Resolution) return 0;
      continue;
    }
    // Sorted because a line running backwards meets the far side first. The braces matter: this
    // form returns values, while the one with two arguments would return references to
    // temporaries.
    const auto [enters, leaves] = std::minmax({-start / speed, (end - start) / speed});
    from = std::max(from, enters);
    to = std::min(to, leaves);
  }
  // A line that misses the area ends with from beyond to, which gives 0.
  return std::max(to - from, 0.0);
}

// Across the sides of either, as long as these are: nothing is asked more often.
bool Overlap(const Area& one, const Area& other) {
  if (LieFarApart(one, other)) return false;
  const auto lieApartAcross = [&](const QORMathVector2D& side) {
    const QORMathVector2D across(-side.y, side.x);
    // The sides aren't normalized, so the tolerance grows with them. The sum is never less than
    // the length and needs no root: side (3,4) has length 5 and gives 7.
    const double least = QORFunctionEpsg() * (std::abs(side.x) + std::abs(side.y));
    const Span span(one, across), otherSpan(other, across);
    return span.to < otherSpan.from + least || otherSpan.to < span.from + least;
  };
  // Two sides of each area suffice, as the opposite ones are parallel. One direction with a gap
  // proves them apart.
  return std::ranges::none_of(std::array{one[1] - one[0], one[2] - one[0], other[1] - other[0], other[2] - other[0]},
                              lieApartAcross);
}

}  // namespace host
