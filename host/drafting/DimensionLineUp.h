#pragma once

// Where the line of a dimension runs, beside its geometry and beside other dimensions.

#include <optional>

#include "math/Math.h"

namespace host {

class Feature;

// The place on the dimension line that is nearest to the point, beside the value. A text that is read across the line
// would lie over the line: it stands beside the value, too.
QORMathPoint2D FreePlaceOnLine(const Feature& dimension, const QORMathPoint2D& near);
// From the first end of the dimension line to the last one; zero while the line is seen end on.
QORMathVector2D AlongLineOf(const Feature& dimension);
// The end of the dimension line on that side. What stands on the extension of the line begins beyond the value, too.
QORMathPoint2D EndOfLine(const Feature& dimension, const QORMathVector2D& side);
QORMathPoint2D StartOfExtension(const Feature& dimension, const QORMathVector2D& side);
// Whether the value has left the line on that side, where the line has an end of its own.
bool HasValueBeyond(const Feature& dimension, const QORMathVector2D& side);
// The way in which a straight line is extended to what stands beside the dimension: away from a value outside the line,
// else as the value is read. Nothing for an arc, and while the dimension can't be measured.
std::optional<QORMathVector2D> WayOfExtension(const Feature& dimension);

// Whether both lie in one view, and their lines are parallel or arcs about one point.
bool CanLineUp(const Feature& dimension, const Feature& reference);
// Moves the dimension onto the line of the reference, or `offset` further from the reference's geometry. False, and the
// dimension stays, when the two can't line up.
bool LineUp(Feature& dimension, const Feature& reference, double offset = 0);
// The dimension line runs at that distance from the outline of the part, on its present side; an arc, from what is
// measured. The line of a radius or diameter has no such distance.
void SetDistanceOfLine(Feature& dimension, double distance);

// These three slide the value along a straight line: until it is level with the value of the reference; to the second
// extension line; and off the extension line, with a funnel, when the reference's value is in the way there.
void AlignValueWith(Feature& dimension, const Feature& reference);
void PutValueAtEnd(Feature& dimension);
void FunnelPast(Feature& dimension, const Feature& reference);

}  // namespace host
