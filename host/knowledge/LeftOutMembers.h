#pragma once

// Holes and the like that an annotation of a pattern should hold for, and doesn't.

#include "model/Feature.h"

namespace host {

// Nothing says the like of them. The pattern has got them after a size, tolerance, datum or roughness was stated for
// all that there were; or they are toleranced, or a datum, together with those of the size.
bool LeavesOutMembers(const Feature& annotation);

}  // namespace host
