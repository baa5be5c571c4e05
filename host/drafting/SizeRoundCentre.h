#pragma once

// Where a size stands whose line runs through the centre of a circle, or round the vertex of an angle.

#include "drafting/Clearance.h"
#include "drafting/DimensionFooting.h"

namespace host {

// Upwards from the centre itself.
QORMathVector2D DirectionOff(const QORMathVector2D& fromCentre);
// By a short step to either side of the line through the centre, else further out on that.
std::vector<Way> WaysOffRay(const QORMathVector2D& fromCentre);
// To where its line lies on no other one, and its value covers nothing.
void StepRound(Feature& dimension, const QORMathPoint2D& centre);
// The same for the arc of an angle.
void StepBetweenLegs(Feature& dimension, const Footing& arc);

}  // namespace host
