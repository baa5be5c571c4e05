#pragma once

#include "math/Math.h"
#include "model/Feature.h"

namespace host::zeq {

// After the supports of the annotation were changed: its links that hold on other geometry go onto the main support,
// the first arrow to where the user has clicked. The drawing then stands like a new one. When the support has fewer
// faces than the `former` one, the arrows to lost faces go. False when the annotation has no support.
bool RelinkToSupport(Feature& annotation, Feature* former, const QORMathPoint* click);

}  // namespace host::zeq
