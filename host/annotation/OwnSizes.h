#pragma once

#include "model/Feature.h"

namespace host::zeq {

// Sizes of the features that made or threaded the geometry of a support, such as the diameter of a bore. What speaks of
// its own feature can so speak of another one.

// Where such a feature keeps the parameter; null when none does.
const LinkKey* KeyOfOwnSize(Feature& support, const Feature& parameter);
// The parameter, or its connector for geometry in an instance; null when no feature has one there.
Feature* OwnSize(Feature& support, const LinkKey& key);

}  // namespace host::zeq
