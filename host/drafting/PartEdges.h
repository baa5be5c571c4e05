#pragma once

#include "drafting/DraftingStore.h"
#include "math/Segment.h"

namespace host {

// The straight edges along its line of the parts that a dimension measures, as its view shows them.
std::vector<Segment2D> EdgesAlong(const Feature& dimension);

}  // namespace host
