#pragma once

#include "model/Feature.h"

namespace host {

// Of a hole with two widths: the component that is its first width (0) or its second (1). Null for anything else.
Feature* WidthOfHole(const Feature& hole, int index);
// The user features, and their copies in patterns, that its geometry comes from. 0 when some of it comes from none, or
// when they aren't of one kind.
std::size_t CountUserFeaturesIn(Feature& ttrs);

}  // namespace host
