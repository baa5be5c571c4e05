#pragma once

#include "drafting/DraftingStore.h"

namespace host {

// Where a dimension line ends: distances from the value, along the line. Both are 0 while that isn't known.
struct LineEnds {
  double first = 0, last = 0;
};
LineEnds LineEndsOf(const Feature& dimension);
// Puts a value that lies on an end of its line beyond that.
void StepOffEnds(Feature& dimension);
// The line had these ends before the geometry changed. A value that stood clear of them slides on until it does so
// again: it stays between them while it has room there.
void KeepClearOfEnds(Feature& dimension, const LineEnds& former);

}  // namespace host
