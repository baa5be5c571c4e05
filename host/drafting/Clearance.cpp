#include "drafting/Clearance.h"

#include <algorithm>

#include "drafting/DimensionDrawingStore.h"
#include "drafting/LeaderStore.h"

namespace host {
namespace {

constexpr double Gap = 2;
// It is placed among those that were made last. Creating one has to cost the same among thousands.
constexpr std::size_t LatestAsked = 30;

// A parallelogram, with its corners in the order of a `DrawingBox`.
using Area = DrawingBox;
using Areas = std::vector<Area>;

struct Span {
  Span(const Area& area, const QORMathVector2D& axis) {
    for (const QORMathPoint2D& corner : area) {
      const double place = (corner - QORMathPoint2D()) * axis;
      from = std::min(from, place);
      to = std::max(to, place);
    }
  }

  double from = QORMathInfinite, to = -QORMathInfinite;
};

// How far to go in the direction until the one is past the other; 0 while they lie apart.
double WayPast(const Area& other, const Area& place, const QORMathVector2D& direction) {
  double way = QORMathInfinite;
  for (const Area* each : {&other, &place})
    for (const std::size_t corner : {1, 2}) {
      const QORMathVector2D across = ((*each)[corner] - (*each)[0]).Normalized().Turned(QORPI / 2);
      // A line and an empty text have no second side.
      const QORMathVector2D axis = across.Norm() == 0 ? direction : across * direction < 0 ? -across : across;
      const Span taken(other, axis), own(place, axis);
      if (own.to < taken.from + QORFunctionEpsg() || taken.to < own.from + QORFunctionEpsg()) return 0;
      const double share = axis * direction;
      if (share > QORFunctionEpsg()) way = std::min(way, (taken.to + Gap - own.from) / share);
    }
  return way;
}

// Lines may cross, but not run along each other.
bool MayCross(const Area& line, const Area& other) {
  return !QORIsNoLength((line[1] - line[0]).Normalized().Turned(QORPI / 2) * (other[1] - other[0]).Normalized());
}

// Along the line as broad as the value, so that stacked dimensions stay legible.
void AddDimensionLine(const Feature& dimension, Areas& areas) {
  const auto line = DimensionLineOf(dimension);
  const double size = dimension.Get(TextSize);
  for (const std::size_t half : {0, 1}) {
    const QORMathVector2D along = line[half + 1] - line[half];
    if (along.Norm() < QORFunctionEpsg()) continue;
    const QORMathVector2D across = along.Normalized().Turned(QORPI / 2);
    const Span value(BoxOfDrawing(dimension), across);
    const double foot = (dimension.Get(DrawingPosition) - QORMathPoint2D()) * across;
    const QORMathVector2D low = across * std::clamp(value.from - foot, -size, 0.0);
    const QORMathVector2D high = across * std::clamp(value.to - foot, 0.0, size);
    areas.push_back({line[half] + low, line[half + 1] + low, line[half] + high, line[half + 1] + high});
  }
}

void AddLeaders(const Feature& drawing, Areas& areas) {
  for (const Feature* leader : AllLeadersOf(drawing))
    for (const Points2D& stroke : StrokesOfLeader(*leader))
      for (std::size_t point = 1; point < stroke.size(); ++point)
        areas.push_back({stroke[point - 1], stroke[point], stroke[point - 1], stroke[point]});
}

bool LiesToTheLeft(const Feature& drawing, const QORMathVector2D& outward) {
  return !IsCentred(drawing) && outward * DirectionOfDrawing(drawing) < -QORFunctionEpsg();
}

}  // namespace

CoveredArea::CoveredArea(const Feature& drawing) {
  const DrawingBox box = BoxOfDrawing(drawing);
  const auto [left, right] = std::ranges::minmax(box, {}, &QORMathPoint2D::x);
  const auto [low, high] = std::ranges::minmax(box, {}, &QORMathPoint2D::y);
  from = {left.x, low.y};
  to = {right.x, high.y};
}

QORMathPoint2D StandingPointOf(const Feature& drawing, const QORMathVector2D& outward) {
  return LiesToTheLeft(drawing, outward) ? BoxOfDrawing(drawing)[1] : drawing.Get(DrawingPosition);
}

void StandAt(Feature& drawing, const QORMathPoint2D& point, const QORMathVector2D& outward) {
  MoveDrawing(drawing, point - StandingPointOf(drawing, outward));
}

QORMathVector2D StepAside(Feature& drawing, const QORMathVector2D& direction) {
  // A text goes along its surface: there it would have a long way past a line.
  const bool mindsLines = drawing.Is(DimensionDrawingType);
  const Areas text{BoxOfDrawing(drawing)};
  Areas line, texts, lines;
  if (mindsLines && HasExtensionLines(drawing)) AddDimensionLine(drawing, line);
  const std::span<Feature* const> all = drawing.Father()->Items(DrawingsOfView);
  for (const Feature* other : all.last(std::min(all.size(), LatestAsked))) {
    if (other == &drawing) continue;
    texts.push_back(BoxOfDrawing(*other));
    if (!mindsLines) continue;
    if (other->Is(DimensionDrawingType))
      AddDimensionLine(*other, lines);
    else
      AddLeaders(*other, lines);
  }

  QORMathVector2D way;
  const auto wayPast = [&](const Areas& others, const Areas& own, bool areLines) {
    double further = 0;
    for (Area place : own) {
      for (QORMathPoint2D& corner : place) corner = corner + way;
      for (const Area& other : others)
        if (!areLines || !MayCross(place, other)) further = std::max(further, WayPast(other, place, direction));
    }
    return further;
  };
  const auto wayPastOthers = [&] {
    return std::max({wayPast(texts, text, false), wayPast(lines, text, false), wayPast(texts, line, false),
                     wayPast(lines, line, true)});
  };
  while (const double further = wayPastOthers()) way = way + direction * further;
  if (way.Norm() > 0) MoveDrawing(drawing, way);
  return way;
}

QORMathVector2D AlongSurface(const QORMathVector2D& outward) {
  const QORMathVector2D along = outward.Turned(-QORPI / 2);
  const bool isLevel = std::abs(along.x) >= std::abs(along.y);
  return (isLevel ? along.x < 0 : along.y > 0) ? -along : along;
}

}  // namespace host
