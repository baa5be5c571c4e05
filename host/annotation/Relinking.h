#pragma once

#include "math/Math.h"
#include "model/Feature.h"

namespace host::zeq {

// After the supports of the annotation were changed: its links that still hold on `former` go onto the main support, to
// where the user has clicked. On other geometry the drawing stands like a new one. Without `former`, all links go that
// hold on geometry outside the supports. False when the annotation has no support.
bool RelinkToSupport(Feature& annotation, Feature* former, const QORMathPoint* click);

}  // namespace host::zeq
