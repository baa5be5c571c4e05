#pragma once

// Sketches in the store. The shape of a sketch is its plane; those of its elements lie in space, as all shapes do.

#include "geometry/ElementStore.h"

namespace host {

// "Sketch", a kind of mechanical feature.
extern const LateType SketchType;
// A kind of element: a point, a line, a circle or an arc.
extern const LateType SketchElementType;
// Two lines of a sketch stand at a right angle. It belongs to the first.
extern const LateType RightAngleType;

namespace sketch {
// What the sketch lies on and moves with. It stays where it is when that is lost.
inline constexpr LinkKey Carrier{"Support"};
// Of an element: its shape with the sketch in the XY plane.
inline constexpr Attribute<Shape> Flat{"Flat"};
// The points at the ends of a curve, once they were asked for. A line follows them.
inline constexpr LinkKey Ends[] = {LinkKey("Start"), LinkKey("End")};
inline constexpr ChildrenKey RightAngles{"RightAngles"};
inline constexpr LinkKey OtherLine{"OtherLine"};
}  // namespace sketch

void PlaceSketch(Feature& sketch, const QORMathPlane& plane);

// Null for a curve without length or radius.
Feature* DrawPoint(Feature& sketch, const QORMathPoint2D& place);
Feature* DrawLine(Feature& sketch, const QORMathPoint2D& start, const QORMathPoint2D& end);
Feature* DrawArc(Feature& sketch, const QORMathPoint2D& centre, double radius, double start, double end);

}  // namespace host
