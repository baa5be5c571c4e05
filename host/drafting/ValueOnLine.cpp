#include "drafting/ValueOnLine.h"

#include <algorithm>

#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLineUp.h"

namespace host {
namespace {

constexpr double Gap = 2;

// The value on its straight line. Places are distances along the line from where the value stands.
struct ValueOnLine {
  // Nothing when the line is bent, or a leader runs from the value to it.
  static std::optional<ValueOnLine> Of(const Feature& dimension) {
    const std::optional<DimensionFigure> figure = FigureOf(dimension);
    const bool isStraight = figure && !figure->vertex && figure->corners.empty();
    const QORMathVector2D along = AlongLineOf(dimension);
    if (!isStraight || along.Norm() == 0 || !QORIsNoLength(dimension.Get(dim::ValueOffset).Norm())) return std::nullopt;
    ValueOnLine value{along, LineEndsOf(dimension)};
    for (const QORMathPoint2D& corner : BoxOfDrawing(dimension)) {
      const double place = (corner - dimension.Get(DrawingPosition)) * along;
      value.from = std::min(value.from, place);
      value.to = std::max(value.to, place);
    }
    return value;
  }

  bool Touches(double end) const { return from < end + QORFunctionEpsg() && end < to + QORFunctionEpsg(); }
  // Past the nearer end; from the middle to the right or up.
  double WayOut() const {
    const double ahead = ends.last + Gap - from, back = to + Gap - ends.first;
    const bool isEitherWay = QORIsNoLength(ahead - back);
    return (isEitherWay ? along.x + along.y > 0 : ahead < back) ? ahead : -back;
  }

  QORMathVector2D along;
  LineEnds ends;
  double from = QORMathInfinite, to = -QORMathInfinite;
};

void Slide(Feature& dimension, const QORMathVector2D& way) {
  if (!QORIsNoLength(way.Norm())) MoveDrawing(dimension, way);
}

}  // namespace

LineEnds LineEndsOf(const Feature& dimension) {
  const auto line = DimensionLineOf(dimension);
  const QORMathPoint2D foot = dimension.Get(DrawingPosition);
  const QORMathVector2D along = (line[2] - line[0]).Normalized();
  return {(line[0] - foot) * along, (line[2] - foot) * along};
}

void StepOffEnds(Feature& dimension) {
  const std::optional<ValueOnLine> value = ValueOnLine::Of(dimension);
  if (value && (value->Touches(value->ends.first) || value->Touches(value->ends.last)))
    Slide(dimension, value->along * value->WayOut());
}

void KeepClearOfEnds(Feature& dimension, const LineEnds& former) {
  const std::optional<ValueOnLine> value = ValueOnLine::Of(dimension);
  if (!value) return;
  const auto& [along, now, from, to] = *value;
  // Its gaps to the ends before, and those that it keeps.
  const double afterFirst = from - former.first, beforeLast = former.last - to;
  double way = 0;
  if (former.last < from) {
    way = std::max(now.last + std::min(from - former.last, Gap) - from, 0.0);
  } else if (to < former.first) {
    way = std::min(now.first - std::min(former.first - to, Gap) - to, 0.0);
  } else if (std::min(afterFirst, beforeLast) >= 0) {
    const double room = now.last - now.first - (to - from);
    const double gap = std::min({afterFirst, beforeLast, Gap, room / 2});
    way = room < 0 ? value->WayOut() : std::max(now.first + gap - from, std::min(now.last - gap - to, 0.0));
  }
  Slide(dimension, along * way);
}

}  // namespace host
