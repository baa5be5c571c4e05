#include "geometry/SketchConstraints.h"

#include "geometry/GeometryErrors.h"
#include "geometry/SketchStore.h"
#include "parameters/ParameterStore.h"

namespace host {
namespace {

using Shapes = std::vector<Shape>;

Shapes FlatShapesOf(const Features& curves) {
  Shapes shapes;
  for (const Feature* curve : curves)
    if (curve) shapes.push_back(curve->Get(sketch::Flat));
  return shapes;
}

QORMathVector GapBetween(const Shape& first, const Shape& second) {
  if (first.Is(Shape::Kind::Line)) return second.Origin() - first.Axis().Project(second.Origin());
  return (second.Is(Shape::Kind::Line) ? second.Axis().Project(first.Origin()) : second.Origin()) - first.Origin();
}

// In millimetres or radians; 0 when there is no such size.
double SizeOf(constraint::Kind kind, const Shapes& shapes) {
  if (shapes.size() != (kind == constraint::Kind::Length || kind == constraint::Kind::Diameter ? 1 : 2)) return 0;
  const Shape &first = shapes.front(), &last = shapes.back();
  const bool areLines = first.Is(Shape::Kind::Line) && last.Is(Shape::Kind::Line);
  const bool areInclined = areLines && !AreParallel(first, last);
  switch (kind) {
    case constraint::Kind::Length: return areLines ? first.length : 0;
    case constraint::Kind::Diameter: return 2 * first.radius;
    case constraint::Kind::Distance: return areInclined ? 0 : GapBetween(first, last).Norm();
    default: return areInclined ? first.Direction().GetAngleTo(last.Direction()) : 0;
  }
}

Shape Resized(constraint::Kind kind, const Shape& first, Shape last, double present, double wanted) {
  if (kind == constraint::Kind::Length) last.length = wanted;
  if (kind == constraint::Kind::Diameter) last.radius = wanted / 2;
  if (kind == constraint::Kind::Distance)
    return QORMathTransformation(GapBetween(first, last) * (wanted / present - 1)) * last;
  if (kind != constraint::Kind::Angle) return last;
  const QORMathLine pivot(last.Origin(), (first.Direction() ^ last.Direction()).Normalized());
  return QORMathTransformation(pivot, wanted - present) * last;
}

void Drive(Feature& feature) {
  const constraint::Kind kind = feature.Get(constraint::Measures);
  const Shapes shapes = FlatShapesOf(feature.Get(constraint::Elements));
  const double wanted =
      RealOf(feature.Get(constraint::Value)) / (kind == constraint::Kind::Angle ? 1 : MetresPerMillimetre);
  const double present = SizeOf(kind, shapes);
  if (present == 0 || std::abs(wanted - present) < QORFunctionEpsg()) return;
  if (wanted < Resolution || (kind == constraint::Kind::Angle && wanted > QORPI - Resolution))
    RefuseGeometry(feature, kind == constraint::Kind::Angle ? "Angle" : "Size");
  feature.Items(constraint::Elements)
      .back()
      ->Set(sketch::Flat, Resized(kind, shapes.front(), shapes.back(), present, wanted));
}

}  // namespace

const LateType SketchConstraintType{{.name = "QORSketchConstraint",
                                     .keys = {&constraint::Measures, &constraint::Elements, &constraint::Value},
                                     .update = Drive}};

bool Constrain(Feature& made, constraint::Kind kind, const Features& curves) {
  const double size = SizeOf(kind, FlatShapesOf(curves));
  if (size < Resolution || curves.front()->Father() != curves.back()->Father()) return false;
  // Two constraints that move one curve in the same way would undo each other for ever.
  for (const Feature* other : curves.back()->PointedAtBy(constraint::Elements))
    if (other->Items(constraint::Elements).size() == 2 ? curves.size() == 2 : other->Get(constraint::Measures) == kind)
      return false;
  curves.front()->Father()->Append(constraint::OfSketch, &made);
  made.Set(constraint::Measures, kind);
  made.Set(constraint::Elements, curves);
  kind == constraint::Kind::Angle ? SetAngle(made, constraint::Value, size)
                                  : SetLength(made, constraint::Value, size * MetresPerMillimetre);
  return true;
}

}  // namespace host
