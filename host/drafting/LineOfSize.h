#pragma once

#include "model/Feature.h"

namespace host {

// An arrow in line with the size of its feature is about the axis or the middle plane of that, any other one about its
// surface. So when the geometry has moved the drawing or the size, arrows that were in line go back there. Whether any
// had to.
bool KeepInLineOfSize(const Features& moved);

}  // namespace host
