#pragma once

// Where the line of a dimension runs, beside its geometry and beside other dimensions.

#include "math/Math.h"

namespace host {

class Feature;

// The place on its line that is nearest to the point, beside the value.
QORMathPoint2D FreePlaceOnLine(const Feature& dimension, const QORMathPoint2D& near);

// Whether both lie in one view, and their lines are parallel or arcs about one point.
bool CanLineUp(const Feature& dimension, const Feature& reference);
// Onto the line of the reference, or that much further from the reference's geometry. False, and it stays, when it
// can't.
bool LineUp(Feature& dimension, const Feature& reference, double offset = 0);
// The dimension stays on its side of the geometry. The line of a radius or diameter has no such distance.
void SetDistanceOfLine(Feature& dimension, double distance);

// These three slide the value along a straight line: until it is level with the value of the reference; to the second
// extension line; and off that, with a funnel, when the reference's value is in the way there.
void AlignValueWith(Feature& dimension, const Feature& reference);
void PutValueAtEnd(Feature& dimension);
void FunnelPast(Feature& dimension, const Feature& reference);

}  // namespace host
