#include "services/PlaceOnAnnotation.h"

#include <algorithm>

#include "drafting/Clearance.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLineUp.h"
#include "drafting/LeaderStore.h"

namespace host {
namespace {

constexpr double Distance = 10;
constexpr QORMathVector2D Down(0, -Distance);

Feature& DrawingOf(const Feature& annotation) { return *DrawingBehind(const_cast<Feature*>(&annotation)); }

// The point itself, or the first further on where nothing stands in the way of a text that grows to that side.
QORMathPoint2D FreePlace(const Feature& master, QORMathPoint2D point, const QORMathVector2D& step, bool toLeft) {
  Features present = DrawingsLinkedTo(master);
  present.push_back(&DrawingOf(master));
  const auto isInTheWay = [&](const Feature* drawing) {
    const CoveredArea area(*drawing);
    const bool isLevel = area.from.y < point.y + Distance / 2 && area.to.y > point.y;
    return isLevel && (toLeft ? area.from.x < point.x : area.to.x > point.x);
  };
  while (std::ranges::any_of(present, isInTheWay)) point = point + step;
  return point;
}

bool ValueReachesBeyond(const Feature& dimension, const QORMathVector2D& side) {
  return StartOfExtension(dimension, side).DistanceTo(EndOfLine(dimension, side)) > QORFunctionEpsg();
}

struct PlaceInLine : PlaceOnAnnotation {
  PlaceInLine(const Feature& master, const QORMathVector2D& way) {
    const QORMathPoint2D wanted = StartOfExtension(DrawingOf(master), way) + way * Distance;
    const bool isLevel = std::abs(way.x) > std::abs(way.y);
    position = FreePlace(master, wanted, isLevel ? -Down : QORMathVector2D(Distance, 0), way.x < -QORFunctionEpsg());
    direction = way;
    anchor = QORAnchorDimensionLineEnd;
    isInLine = position.DistanceTo(wanted) == 0;
  }

  bool isInLine;
};

}  // namespace

QORMathPoint2D FreePlaceBelow(const Feature& master, const QORMathPoint2D& point) {
  return FreePlace(master, point, Down, false);
}

PlaceOnAnnotation PlaceOnDimension(const Feature& master, bool below, bool pointsAtIt,
                                   const std::optional<QORMathPoint2D>& pickedEnd) {
  const Feature& dimension = DrawingOf(master);
  const QORMathPoint2D belowValue = dimension.Get(DrawingPosition) + Down;
  const PlaceOnAnnotation free{FreePlaceBelow(master, belowValue), {1, 0}, QORAnchorDimensionValue};
  const std::optional<QORMathVector2D> way = WayOfExtension(dimension);
  if (!way || (below && !pointsAtIt)) return free;
  const bool isNearEnd = std::abs(way->x) > std::abs(way->y) && ValueReachesBeyond(dimension, -*way);
  if (below && isNearEnd && free.position.DistanceTo(belowValue) == 0) return free;

  const bool isOtherEnd = pickedEnd && (*pickedEnd - DimensionLineOf(dimension)[1]) * *way < 0;
  const PlaceInLine place(master, isOtherEnd ? -*way : *way);
  if (place.isInLine || pickedEnd || ValueReachesBeyond(dimension, -*way)) return place;
  const PlaceInLine opposite(master, -*way);
  return opposite.isInLine ? opposite : place;
}

}  // namespace host
