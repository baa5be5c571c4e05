#include "geometry/SolidBuilding.h"

#include "component/Text.h"
#include "geometry/GeometryErrors.h"
#include "parameters/ParameterStore.h"

namespace host::solid {

void Require(bool holds, const Feature& feature, const char* otherwise, const QORUnicodeString& limit) {
  if (!holds) RefuseGeometry(feature, otherwise, limit);
}

double Size(const Feature& feature, const PartKey& key) {
  const double millimetres = MillimetresOf(feature.Get(key));
  Require(millimetres >= Resolution, feature, key.name);
  Require(millimetres <= LargestSize, feature, "TooLarge", Concat(LargestSize));
  return millimetres;
}

double AngleOf(const Feature& feature) {
  const double angle = RealOf(feature.Get(solid::Angle));
  Require(angle > QORFunctionEpsg() && angle < QORPI - QORFunctionEpsg(), feature, solid::Angle.name);
  return angle;
}

std::optional<Shape> SupportOf(const Feature& feature) {
  const Feature* support = feature.Get(Support);
  return support && !support->Get(element::Gone) ? std::optional(support->Get(element::Geometry)) : std::nullopt;
}

QORMathPlane Reversed(const QORMathPlane& plane) {
  return {plane.GetOrigin(), plane.GetSecondDirection(), plane.GetFirstDirection()};
}

Shape Hollow(Shape shape, bool hollow) {
  shape.hollow = hollow;
  return shape;
}

Shape Wall(const QORMathPlane& base, double radius, double endRadius, double length) {
  return std::abs(radius - endRadius) < Resolution ? Shape::Cylinder(base, radius, length)
                                                   : Shape::Cone(base, radius, endRadius, length);
}

}  // namespace host::solid
