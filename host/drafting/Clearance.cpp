#include "drafting/Clearance.h"

#include <algorithm>

namespace host {
namespace {

constexpr double Gap = 2;
// It is placed among those that were made last. Creating one has to cost the same among thousands.
constexpr std::size_t LatestAsked = 30;

bool LiesToTheLeft(const Feature& drawing, const QORMathVector2D& outward) {
  return !IsCentred(drawing) && outward * DirectionOfDrawing(drawing) < -QORFunctionEpsg();
}

// How far to go in the direction until the one is past the other.
double WayPast(const CoveredArea& other, const CoveredArea& place, const QORMathVector2D& direction) {
  const auto wayAlong = [](double share, double ahead, double behind) {
    return std::abs(share) < QORFunctionEpsg() ? QORMathInfinite : (share > 0 ? ahead : behind) / share;
  };
  return std::min(wayAlong(direction.x, other.to.x + Gap - place.from.x, other.from.x - Gap - place.to.x),
                  wayAlong(direction.y, other.to.y + Gap - place.from.y, other.from.y - Gap - place.to.y));
}

}  // namespace

CoveredArea::CoveredArea(const Feature& drawing) {
  const DrawingBox box = BoxOfDrawing(drawing);
  const auto [left, right] = std::ranges::minmax(box, {}, &QORMathPoint2D::x);
  const auto [low, high] = std::ranges::minmax(box, {}, &QORMathPoint2D::y);
  from = {left.x, low.y};
  to = {right.x, high.y};
}

bool CoveredArea::Meets(const CoveredArea& other) const {
  return from.x < other.to.x && other.from.x < to.x && from.y < other.to.y && other.from.y < to.y;
}

CoveredArea CoveredArea::Moved(const QORMathVector2D& way) const {
  CoveredArea moved = *this;
  moved.from = from + way;
  moved.to = to + way;
  return moved;
}

QORMathPoint2D StandingPointOf(const Feature& drawing, const QORMathVector2D& outward) {
  return LiesToTheLeft(drawing, outward) ? BoxOfDrawing(drawing)[1] : drawing.Get(DrawingPosition);
}

void StandAt(Feature& drawing, const QORMathPoint2D& point, const QORMathVector2D& outward) {
  MoveDrawing(drawing, point - StandingPointOf(drawing, outward));
}

QORMathVector2D StepAside(Feature& drawing, const QORMathVector2D& direction) {
  const std::span<Feature* const> all = drawing.Father()->Items(DrawingsOfView);
  std::vector<CoveredArea> others;
  for (const Feature* other : all.last(std::min(all.size(), LatestAsked)))
    if (other != &drawing) others.emplace_back(*other);

  const CoveredArea place(drawing);
  QORMathVector2D way;
  const auto isCovered = [&](const CoveredArea& other) { return other.Meets(place.Moved(way)); };
  for (auto other = others.begin(); (other = std::ranges::find_if(others, isCovered)) != others.end();)
    way = direction * WayPast(*other, place, direction);
  if (way.Norm() > 0) MoveDrawing(drawing, way);
  return way;
}

QORMathVector2D AlongSurface(const QORMathVector2D& outward) {
  const QORMathVector2D along = outward.Turned(-QORPI / 2);
  const bool isLevel = std::abs(along.x) >= std::abs(along.y);
  return (isLevel ? along.x < 0 : along.y > 0) ? -along : along;
}

}  // namespace host
