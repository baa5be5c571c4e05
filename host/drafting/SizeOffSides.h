#pragma once

// Where a straight size stands off what it measures: beside that or past the part, and in line with others.

#include "drafting/Clearance.h"
#include "drafting/DimensionFooting.h"
#include "geometry/Extent.h"

namespace host {

inline constexpr double DistanceFromGeometry = 10;

// Across the footing: what its lines have to pass, also of other parts.
Extent ExtentOfObstacles(const Feature& dimension, const Footing& footing);
// Onto the line of a chain; else past the part on the side of the value or, when it is nearer there, on the other one.
// Where it would be read as the size of a like part on both sides, between the two.
// It goes there at once where no place is clear of other drawings.
std::vector<Way> WaysOffSides(Feature& dimension, const Footing& footing, const PartInView& part);
// Onto the lines that it would continue end to end, from the nearest.
std::vector<QORMathVector2D> WaysOntoChains(const Feature& dimension);

}  // namespace host
