#pragma once

// What other dimensions say of a size.

#include "model/Feature.h"

namespace host {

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
// Another one says all that this one says.
bool IsSizeSaidTwice(const Feature& dimension);

}  // namespace host
