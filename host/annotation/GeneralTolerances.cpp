#include "annotation/GeneralTolerances.h"

#include <algorithm>

#include "annotation/PlaneDemand.h"
#include "drafting/Connector.h"
#include "drafting/DimensionDrawingStore.h"
#include "ttrs/TTRS.h"

namespace host::zeq {
namespace {

// The permitted deviation for each class, up to a size; 0 where the class has none.
struct Range {
  double upTo;
  std::array<double, 4> deviations;
};
constexpr double SmallestLength = 0.5;
constexpr Range Lengths[] = {
    {3, {0.05, 0.1, 0.2, 0}},    {6, {0.05, 0.1, 0.3, 0.5}}, {30, {0.1, 0.2, 0.5, 1}}, {120, {0.15, 0.3, 0.8, 1.5}},
    {400, {0.2, 0.5, 1.2, 2.5}}, {1000, {0.3, 0.8, 2, 4}},   {2000, {0.5, 1.2, 3, 6}}, {4000, {0, 2, 4, 8}},
};
constexpr Range BrokenEdges[] = {{3, {0.2, 0.2, 0.4, 0.4}}, {6, {0.5, 0.5, 1, 1}}, {QORMathInfinite, {1, 1, 2, 2}}};
// In minutes, by the length of the shorter leg.
constexpr Range Angles[] = {{10, {60, 60, 90, 180}},
                            {50, {30, 30, 60, 120}},
                            {120, {20, 20, 30, 60}},
                            {400, {10, 10, 15, 30}},
                            {QORMathInfinite, {5, 5, 10, 20}}};
constexpr double RadiansPerMinute = QORDegreeToRadian / 60;

double DeviationIn(std::span<const Range> table, double size, std::size_t toleranceClass) {
  const auto range = std::ranges::lower_bound(table, size - QORFunctionEpsg(), {}, &Range::upTo);
  return range == table.end() ? 0 : range->deviations[toleranceClass];
}

// As it is seen along the edge of the angle.
double LengthOfLeg(const Shape& shape, const DimensionFigure& angle) {
  if (shape.Is(Shape::Kind::Cone)) return std::hypot(shape.length, shape.radius - shape.secondRadius);
  if (!shape.Is(Shape::Kind::Plane)) return shape.length;
  if (shape.corners.empty()) return 2 * shape.radius;
  const QORMathVector along = (shape.Direction() ^ angle.across).Normalized();
  const auto placeOf = [&](const QORMathPoint& corner) { return (corner - QORMathO) * along; };
  const auto [first, last] = std::ranges::minmax(shape.corners, {}, placeOf);
  return placeOf(last) - placeOf(first);
}

// While an element is lost it counts as 0, which has the widest tolerance.
double ShorterLegOf(const Feature& drawing) {
  const std::optional<DimensionFigure> angle = FigureOf(drawing);
  if (!angle) return 0;
  double shorter = QORMathInfinite;
  for (const Feature* end : EndsOf(drawing))
    shorter = std::min(shorter, LengthOfLeg(*MeasuredShapeOf(end->Get(dimend::Element)), *angle));
  return shorter;
}

// A chamfer, or the radius of an edge that was rounded off.
bool MeasuresBrokenEdge(const Feature& dimension, const Feature& drawing) {
  if (MeasureOf(drawing) != Measure::Radius) return MeasureOf(drawing) == Measure::Chamfer;
  const Feature& end = *EndsOf(drawing).front();
  const std::optional<Shape> round = MeasuredShapeOf(end.Get(dimend::Element));
  if (!round || round->hollow) return false;
  // On a turned part the rounded edge is a torus.
  if (round->Is(Shape::Kind::Torus)) return end.Get(dimend::Kind) != QORAnnAssociativity::RingOfTorus;
  return CanonicityOf(DimensionedPartOf(dimension)) == QORCanonicityFillet;
}

}  // namespace

const Texts& GeneralToleranceClasses() {
  static const Texts classes{"ISO 2768-f", "ISO 2768-m", "ISO 2768-c", "ISO 2768-v"};
  return classes;
}

std::optional<double> GeneralDeviationOf(const Feature& dimension) {
  const Texts& classes = GeneralToleranceClasses();
  const std::size_t chosen = std::ranges::find(classes, dimension.Get(GeneralTolerance)) - classes.begin();
  const Feature* drawing = Feature::Of(dimension.Get(Drawing), DimensionDrawingType);
  if (chosen == classes.size() || !drawing) return std::nullopt;
  if (MeasureOf(*drawing) == Measure::Angle)
    return DeviationIn(Angles, ShorterLegOf(*drawing), chosen) * RadiansPerMinute;

  const double size = MeasuredValueOf(*drawing);
  const double deviation = MeasuresBrokenEdge(dimension, *drawing) ? DeviationIn(BrokenEdges, size, chosen)
                                                                   : DeviationIn(Lengths, size, chosen);
  return size >= SmallestLength - QORFunctionEpsg() && deviation > 0 ? std::optional(deviation) : std::nullopt;
}

}  // namespace host::zeq
