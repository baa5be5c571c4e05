#pragma once

// What the updates of solids have in common: sizes that can be built, and shapes.

#include "geometry/SolidStore.h"

namespace host::solid {

void Require(bool holds, const Feature& feature, const char* otherwise, const QORUnicodeString& limit = {});
// In millimetres, of a parameter that has to be a length.
double Size(const Feature& feature, const PartKey& key);
double AngleOf(const Feature& feature);
// The shape that a face or edge had last, also when it is dropped or split. Nothing when the feature that made it is
// deleted, or makes it no longer: what stood on it goes with it.
std::optional<Shape> SupportOf(const Feature& feature);

QORMathPlane Reversed(const QORMathPlane& plane);
Shape Hollow(Shape shape, bool hollow = true);
// A cone, unless both ends are as wide.
Shape Wall(const QORMathPlane& base, double radius, double endRadius, double length);

}  // namespace host::solid
