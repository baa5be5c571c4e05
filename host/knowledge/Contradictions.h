#pragma once

// What other annotations say of the same feature.

#include "model/Feature.h"

namespace host {

// A finer tolerance limits all that this one limits.
bool IsOutdone(const Feature& tolerance);
// Another symbol gives the same surface another value of what this one limits.
bool HasOtherRoughness(const Feature& roughness);
// Another size, tolerance, datum or roughness says all that this one says.
bool IsSaidTwice(const Feature& annotation);

}  // namespace host
