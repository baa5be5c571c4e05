#pragma once

#include "model/Feature.h"

namespace host {

// A profile holds each surface by itself. A wall that faces one which has its place already is measured from that: the
// width of the pocket. So is one that lies askew from a corner. Rounded corners have their place from the walls that
// they join, and equal ones one radius.
void DimensionProfile(Feature& annotation, const Features& datums);

}  // namespace host
