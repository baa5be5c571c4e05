#include "drafting/Area.h"

#include <algorithm>
#include <array>
#include <ranges>

namespace host {
namespace {

struct Span {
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

  bool EndsBefore(const Span& other) const { return to < other.from + QORFunctionEpsg(); }
  bool LiesApartFrom(const Span& other) const { return EndsBefore(other) || other.EndsBefore(*this); }

  double from = QORMathInfinite, to = -QORMathInfinite;
};

}  // namespace

Area RoomRound(const QORMathPoint2D& from, const QORMathPoint2D& to, double margin) {
  const QORMathVector2D along = from.DistanceTo(to) > 0 ? (to - from).Normalized() : QORMathVector2D(1, 0);
  const QORMathVector2D ahead = along * margin, aside = ahead.Turned(QORPI / 2);
  return {from - ahead - aside, to + ahead - aside, from - ahead + aside, to + ahead + aside};
}

Area Moved(const Area& area, const QORMathVector2D& way) {
  return {area[0] + way, area[1] + way, area[2] + way, area[3] + way};
}

Area WithMargin(const Area& area, double along, double across) {
  const QORMathVector2D ahead = (area[1] - area[0]).Normalized() * along,
                        up = (area[2] - area[0]).Normalized() * across;
  return {area[0] - ahead - up, area[1] + ahead - up, area[2] - ahead + up, area[3] + ahead + up};
}

Segment2D MiddleOf(const Area& line) {
  return {line[0] + (line[2] - line[0]) * 0.5, line[1] + (line[3] - line[1]) * 0.5};
}

Extent ExtentAlong(const Area& area, const QORMathPoint2D& origin, const QORMathVector2D& direction) {
  const Span span(area, direction);
  const double start = (origin - QORMathPoint2D()) * direction;
  return {span.from - start, span.to - start};
}

Area Round(const Areas& areas) {
  QORMathPoint2D low(QORMathInfinite, QORMathInfinite), high(-QORMathInfinite, -QORMathInfinite);
  for (const QORMathPoint2D& corner : areas | std::views::join) {
    low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
    high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
  }
  return AreaBetween(low, high);
}

bool LieFarApart(const Area& one, const Area& other) {
  return Span(one, &QORMathPoint2D::x).LiesApartFrom({other, &QORMathPoint2D::x}) ||
         Span(one, &QORMathPoint2D::y).LiesApartFrom({other, &QORMathPoint2D::y});
}

double DistanceTo(const Area& area, const QORMathPoint2D& point) {
  const Segment2D along{area[0], area[1]}, across{area[0], area[2]};
  return (along.Nearest(point) + (across.Nearest(point) - area[0])).DistanceTo(point);
}

double LengthWithin(const Area& area, const Segment2D& line) {
  double from = 0, to = line.Length();
  const QORMathVector2D ahead = (line.to - line.from).Normalized();
  for (const std::size_t corner : {1, 2}) {
    const QORMathVector2D side = (area[corner] - area[0]).Normalized();
    const double start = (line.from - area[0]) * side, end = (area[corner] - area[0]) * side, speed = ahead * side;
    if (QORIsNoLength(speed)) {
      // Along an edge, it runs beside the area.
      if (start < Resolution || start > end - Resolution) return 0;
      continue;
    }
    const auto [enters, leaves] = std::minmax({-start / speed, (end - start) / speed});
    from = std::max(from, enters);
    to = std::min(to, leaves);
  }
  return std::max(to - from, 0.0);
}

double WayPast(const Area& other, const Area& place, const QORMathVector2D& direction, double gap) {
  if (LieFarApart(other, place)) return 0;
  double way = QORMathInfinite;
  for (const Area* each : {&other, &place})
    for (const std::size_t corner : {1, 2}) {
      const QORMathVector2D across = ((*each)[corner] - (*each)[0]).Normalized().Turned(QORPI / 2);
      // A line and an empty text have no second side.
      const QORMathVector2D axis = across.Norm() == 0 ? direction : across * direction < 0 ? -across : across;
      const Span taken(other, axis), own(place, axis);
      if (own.LiesApartFrom(taken)) return 0;
      const double share = axis * direction;
      if (share > QORFunctionEpsg()) way = std::min(way, (taken.to + gap - own.from) / share);
    }
  return way;
}

// Across the sides of either, as long as these are: nothing is asked more often.
bool Overlap(const Area& one, const Area& other) {
  if (LieFarApart(one, other)) return false;
  const auto lieApartAcross = [&](const QORMathVector2D& side) {
    const QORMathVector2D across(-side.y, side.x);
    const double least = QORFunctionEpsg() * (std::abs(side.x) + std::abs(side.y));
    const Span span(one, across), otherSpan(other, across);
    return span.to < otherSpan.from + least || otherSpan.to < span.from + least;
  };
  return std::ranges::none_of(std::array{one[1] - one[0], one[2] - one[0], other[1] - other[0], other[2] - other[0]},
                              lieApartAcross);
}

bool RunsAlong(const Area& line, const QORMathVector2D& direction) {
  const auto [from, to] = MiddleOf(line);
  return QORIsNoLength(std::abs((to - from).Normalized() * direction) - 1);
}

bool MayCross(const Area& line, const Area& other) {
  if (LieFarApart(line, other)) return true;
  constexpr double LeastSlant = 0.05;
  const QORMathVector2D across = (line[1] - line[0]).Normalized().Turned(QORPI / 2);
  return std::abs(across * (other[1] - other[0]).Normalized()) > LeastSlant;
}

}  // namespace host
