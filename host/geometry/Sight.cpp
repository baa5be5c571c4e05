// What is seen of a shape along a line of sight, and where it meets a plane that is looked at.

#include <algorithm>

#include "geometry/Shape.h"

namespace host {
namespace {

using Kind = Shape::Kind;

// Zero on the endless surface, and quadratic along every line. Of a torus, on the ball into which it just fits.
double HeightOver(const Shape& shape, const QORMathPoint& point) {
  const QORMathVector from = point - shape.Origin();
  const double along = from * shape.Direction(), reach = shape.radius + shape.secondRadius;
  switch (shape.kind) {
    case Kind::Plane:
    case Kind::FreeForm: return along;
    case Kind::Sphere:
    case Kind::Torus: return from.SquareNorm() - reach * reach;
    default: return from.SquareNorm() - along * along - shape.RadiusAt(along) * shape.RadiusAt(along);
  }
}

// Where the line passes through that surface; where it begins, when it doesn't.
std::vector<double> PlacesWorthALook(const Shape& shape, const QORMathLine& sight) {
  if (shape.Is(Kind::Point) || shape.Is(Kind::Line)) return {0};
  const auto heightAt = [&](double place) { return HeightOver(shape, sight.GetPoint(place)); };
  const double height = heightAt(0), slope = (heightAt(1) - heightAt(-1)) / 2;
  const double bend = (heightAt(1) + heightAt(-1)) / 2 - height, square = slope * slope - 4 * bend * height;
  if (std::abs(bend) < QOREpsg) return {std::abs(slope) < QOREpsg ? 0 : -height / slope};
  if (square < 0) return {0};
  return {(-slope - std::sqrt(square)) / (2 * bend), (-slope + std::sqrt(square)) / (2 * bend)};
}

// Going to and fro between the two leads to where they are nearest. The steps shrink evenly, or nearly so: that tells
// where they would end.
QORMathPoint NearestTo(const QORMathLine& sight, const Shape& shape, double place) {
  constexpr int MostRounds = 50;
  const auto onShape = [&](double at) { return shape.NearestWithin(sight.GetPoint(at)); };
  const auto gapAt = [&](double at) { return sight.DistanceTo(onShape(at)); };
  for (int round = 0; round < MostRounds; ++round) {
    const double once = sight.GetParameter(onShape(place)), twice = sight.GetParameter(onShape(once));
    const double step = once - place, shrinking = step - (twice - once);
    if (std::abs(step) < QOREpsg) break;
    const double end = std::abs(shrinking) < QOREpsg ? twice : place + step * step / shrinking;
    place = gapAt(end) <= gapAt(twice) ? end : twice;
  }
  return onShape(place);
}

}  // namespace

QORMathPoint Shape::SeenAlong(const QORMathLine& sight) const {
  Points seen;
  for (const double place : PlacesWorthALook(*this, sight)) seen.push_back(NearestTo(sight, *this, place));
  return std::ranges::min(seen, [&](const auto& a, const auto& b) { return IsSeenNearer(sight, a, b); });
}

// Each step leads, within the plane, to what is tangent to the shape at its nearest point.
std::optional<QORMathPoint> Shape::MetInPlane(const QORMathPlane& plane, const QORMathPoint& near) const {
  constexpr int MostSteps = 50;
  QORMathPoint point = plane.Project(near);
  // From its axis all ways off that are equally long. Above and below a level one, a surface that looks up is found.
  const QORMathVector up = plane.GetSecondDirection() * (hollow ? -1 : 1);
  const bool isLevel = Direction().IsParallel(plane.GetFirstDirection());
  if (!Holds(point) && Axis().DistanceTo(point) < QORFunctionEpsg())
    point = point + (isLevel ? up : plane.GetFirstDirection()) * Axis().DistanceTo(PointOn());
  for (int step = 0; step < MostSteps; ++step) {
    const QORMathVector gap = NearestWithin(point) - point;
    if (gap.Norm() < QOREpsg) return point;
    const QORMathVector way = plane.To3D(plane.To2D(gap));
    if (way.Norm() < QOREpsg) return std::nullopt;
    point = point + way * (gap.SquareNorm() / way.SquareNorm());
  }
  return std::nullopt;
}

bool IsSeenNearer(const QORMathLine& sight, const QORMathPoint& point, const QORMathPoint& than) {
  const double aside = sight.DistanceTo(point) - sight.DistanceTo(than);
  if (!QORIsNoLength(aside)) return aside < 0;
  const double place = sight.GetParameter(point), other = sight.GetParameter(than);
  const double away = std::abs(place) - std::abs(other);
  return QORIsNoLength(away) ? place - other > Resolution : away < 0;
}

QORMathVector2D Rightwards(const QORMathVector2D& way) {
  return way.x < -QORFunctionEpsg() || (way.x < QORFunctionEpsg() && way.y < 0) ? -way : way;
}

bool IsSeenAsLine(const Shape& face, const QORMathPlane& view) {
  return face.Is(Kind::Plane) && face.Direction().IsOrthogonal(view.GetNormal());
}

QORMathVector AlongLineSeen(const Shape& face, const QORMathPlane& view) {
  const QORMathVector along = view.To3D(Rightwards(view.To2D(face.Direction()).Normalized().Turned(QORPI / 2)));
  return along * face.frame.GetFirstDirection() < -QORFunctionEpsg() ? -along : along;
}

}  // namespace host
