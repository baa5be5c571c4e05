#pragma once

// "4x": for how many equal features a size or a frame holds.

#include "model/Feature.h"

namespace host {

// On how many equal features stands what the drawing shows. Its annotation counts them.
inline constexpr Attribute<int> EqualFeatures{"EqualFeatures"};

// What the drawing says by itself. 0 when the user has typed something in its place, or what it hangs on stands on as
// many.
int OwnNumberOf(const Feature& drawing);

}  // namespace host
