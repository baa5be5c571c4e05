#pragma once

// "4x": for how many equal features a size or a frame holds.

#include "model/Feature.h"

namespace host {

// The number of equal features on which the annotation of a drawing stands. The annotation counts them.
inline constexpr Attribute<int> EqualFeatures{"EqualFeatures"};

// The number that the drawing itself shows: 0 when the user has typed something in its place, or when the drawing on
// which it hangs has the same number.
int OwnNumberOf(const Feature& drawing);

}  // namespace host
