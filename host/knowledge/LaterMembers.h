#pragma once

// Holes and the like that a pattern has got after something was said of all that it had.

#include "model/Feature.h"

namespace host {

// A size, tolerance, datum or roughness holds for all that there were, and nothing says the like of the others.
bool LeavesOutLaterMembers(const Feature& annotation);

}  // namespace host
