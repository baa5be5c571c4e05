#pragma once

// The parameters of a part's features, as scenarios name them.

#include <string>

#include "model/Feature.h"

namespace player {

// "head diameter" for the parameter HeadDiameter.
std::string SpokenName(const host::Feature& parameter);
// The feature's parameters that are numbers.
host::Features SizesOf(const host::Feature& feature);
// Raises host::Refusal, naming those that it has. A pattern also has the sizes of its original.
host::Feature& SizeNamed(const host::Feature& feature, const std::string& name);

}  // namespace player
