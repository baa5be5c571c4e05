#pragma once

#include "annotation/AnnotationStore.h"

namespace host::zeq {

// Lower left and upper right corner of what a view with a display area shows, in its axes: all that it holds now, with
// a margin. An empty one has some room.
std::vector<QORMathPoint2D> DisplayAreaOf(const Feature& view);

}  // namespace host::zeq
