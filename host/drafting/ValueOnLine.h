#pragma once

#include "drafting/Clearance.h"

namespace host {

// Where a dimension line ends, and from where to where the value reaches: distances from the place of that, along the
// line. All are 0 while that isn't known.
struct LineEnds {
  double first = 0, last = 0;
  double from = 0, to = 0;
};
LineEnds LineEndsOf(const Feature& dimension);
// A value that lies on an end of its line goes beyond that; the way there, or none.
QORMathVector2D WayOffEnds(const Feature& dimension);
void StepOffEnds(Feature& dimension);
// The line had these ends before the geometry or the value changed. One that stood clear of them slides on until it
// does so again: it stays between them while it has room there.
void KeepClearOfEnds(Feature& dimension, const LineEnds& before);
// Where the value can slide along a straight line: between its ends while it stands there, else beyond the other end,
// or on.
std::vector<Way> WaysAlongLine(const Feature& dimension);

}  // namespace host
