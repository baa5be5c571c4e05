#pragma once

#include "model/Feature.h"

namespace host {

// What another annotation says on the same feature. Sizes and their limits, and roughnesses, have to agree with those
// of all sets that are shown, as a part's are within a product. The rest counts within its set: that of a product may
// well repeat or widen what the part demands.

// Another dimension limits that size too, and differently; or one of the two is exact.
bool HasOtherLimitsElsewhere(const Feature& dimension);
// Another dimension that gives that size limits, so that it isn't exact; or null.
Feature* DimensionLimiting(const Feature& dimension);
// One of that type that says what this exact one says, and demands nothing further; or null.
Feature* SameDimension(const Feature& dimension, const LateType& type);
// Those that tell exact places in the same view, be it of other features, and read the same.
Features ThoseReadingLike(const Feature& dimension);
// All that stand on the feature, alone or with others alike. Those of other sets count too.
Features DimensionsHoldingFor(Feature& support);
// A finer tolerance limits all that this one limits.
bool IsOutdone(const Feature& tolerance);
// Another symbol gives the same surface another value of what this one limits.
bool HasOtherRoughness(const Feature& roughness);
// Another size, tolerance, datum or roughness says all that this one says.
bool IsSaidTwice(const Feature& annotation);

}  // namespace host
