/*
 * Decides how far the value of a dimension must slide along its straight line to stand clear of
 * the line's ends. LineEndsOf measures the ends and the reach of the value's box from the value's
 * own position, so a result is directly a way to move. WayOffEnds and StepOffEnds look at the
 * present state alone. KeepClearOfEnds also needs the LineEnds that were taken before the
 * dimension changed.
 */
#include "drafting/ValueOnLine.h"

#include <algorithm>

#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLineUp.h"
#include "drafting/Growth.h"

namespace host {
namespace {

// The value on its straight line. Places are distances along the line from where the value stands.
struct ValueOnLine {
  // Nothing when the line is bent, or a leader runs from the value to it.
  static std::optional<ValueOnLine> Of(const Feature& dimension) {
    const std::optional<DimensionFigure> figure = FigureOf(dimension);
    const bool isStraight = figure && !figure->vertex && figure->corners.empty();
    const QORMathVector2D along = AlongLineOf(dimension);
    if (!isStraight || along.Norm() == 0 || !QORIsNoLength(dimension.Get(dim::ValueOffset).Norm())) return std::nullopt;
    return ValueOnLine{along, LineEndsOf(dimension)};
  }

  // The tolerance makes an end that just touches the box count as lying under it.
  bool LiesOnEnd() const {
    return std::ranges::any_of(std::array{ends.first, ends.last}, [&](double end) {
      return ends.from < end + QORFunctionEpsg() && end < ends.to + QORFunctionEpsg();
    });
  }
  // Past the nearer end; from the middle to the right or up.
  double WayOut() const {
    // Each way leaves a Gap between box and line. With the line from -50 to 50 and the box from 30
    // to 60, it is 20 + Gap ahead and 110 + Gap back, so ahead wins.
    const double ahead = ends.last + Gap - ends.from, back = ends.to + Gap - ends.first;
    const bool isEitherWay = QORIsNoLength(ahead - back);
    return (isEitherWay ? along.x + along.y > 0 : ahead < back) ? ahead : -back;
  }

  QORMathVector2D along;
  LineEnds ends;
};

// The line may run the other way now.
LineEnds ReadLike(const LineEnds& now, const LineEnds& former) {
  // The sum of the ends is twice the place of the line's middle; opposite signs mean a reversed
  // line. Then -20 to 80 is read as -80 to 20, and the box is mirrored likewise.
  const bool isReversed = (now.first + now.last) * (former.first + former.last) < 0;
  return isReversed ? LineEnds{-former.last, -former.first, -former.to, -former.from} : former;
}

void Slide(Feature& dimension, const QORMathVector2D& way) {
  if (!QORIsNoLength(way.Norm())) MoveDrawing(dimension, way);
}

}  // namespace

LineEnds LineEndsOf(const Feature& dimension) {
  const auto line = DimensionLineOf(dimension);
  const QORMathPoint2D foot = dimension.Get(DrawingPosition);
  const QORMathVector2D along = (line[2] - line[0]).Normalized();
  LineEnds ends{(line[0] - foot) * along, (line[2] - foot) * along};
  // Must be in force before the box is measured, as the format decides how wide the value is.
  const NumberFormatInForce format(FormatWhenPlaced(dimension));
  for (const QORMathPoint2D& corner : BoxOfDrawing(dimension)) {
    ends.from = std::min(ends.from, (corner - foot) * along);
    ends.to = std::max(ends.to, (corner - foot) * along);
  }
  return ends;
}

QORMathVector2D WayOffEnds(const Feature& dimension) {
  const std::optional<ValueOnLine> value = ValueOnLine::Of(dimension);
  return value && value->LiesOnEnd() ? value->along * value->WayOut() : QORMathVector2D();
}

void StepOffEnds(Feature& dimension) { Slide(dimension, WayOffEnds(dimension)); }

void KeepClearOfEnds(Feature& dimension, const LineEnds& before) {
  const std::optional<ValueOnLine> value = ValueOnLine::Of(dimension);
  if (!value || before.first == before.last) return;
  const auto [first, last, from, to] = value->ends;
  const LineEnds former = ReadLike(value->ends, before);
  // Its gaps to the ends before, and those that it keeps.
  const double afterFirst = former.from - former.first, beforeLast = former.last - former.to;
  // Stays 0 for a value that lay across an end before: it is left there.
  double way = 0;
  if (former.last < former.from) {
    // Moves just away from the line: if the value stood 3 behind the end and Gap is larger, it
    // again stands 3 behind when the end comes closer.
    way = std::max(last + std::min(former.from - former.last, Gap) - from, 0.0);
  } else if (former.to < former.first) {
    way = std::min(first - std::min(former.first - former.to, Gap) - to, 0.0);
  } else if (std::min(afterFirst, beforeLast) >= 0) {
    const double room = last - first - (to - from);
    // Half the room is the most that both sides can have. With a Gap of 4, wide former gaps, the
    // line now from -30 to 10 and the box from -8 to 8, the value moves by -2.
    const double gap = std::min({afterFirst, beforeLast, Gap, room / 2});
    way = room < 0 ? value->WayOut() : std::max(first + gap - from, std::min(last - gap - to, 0.0));
  }
  Slide(dimension, value->along * way);
}

std::vector<Way> WaysAlongLine(const Feature& dimension) {
  const std::optional<ValueOnLine> value = ValueOnLine::Of(dimension);
  if (!value) return {};
  const QORMathVector2D along = value->along;
  const auto [first, last, from, to] = value->ends;
  // The start on the other side puts the box one Gap beyond the far end, so the value skips the
  // line.
  if (from > last) return {{along, 0}, {.direction = -along, .start = -along * (to + Gap - first)}, {along}};
  if (to < first) return {{-along, 0}, {.direction = along, .start = along * (last + Gap - from)}, {-along}};
  // With the line from -30 to 50, the box from -8 to 8 and a Gap of 4, this gives 38 ahead and 18
  // back.
  return {{along, last - Gap - to}, {-along, from - first - Gap}};
}

}  // namespace host
