#pragma once

#include "math/Math.h"
#include "model/Feature.h"

namespace host::zeq {

// After the supports of the annotation were changed: its links to any other geometry go onto the main support, to where
// the user has clicked. On other geometry the drawing stands like a new one. `former` was the main support. False when
// the annotation has no support.
bool RelinkToSupport(Feature& annotation, Feature* former, const QORMathPoint* click);

}  // namespace host::zeq
