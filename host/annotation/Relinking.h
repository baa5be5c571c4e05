#pragma once

#include "model/Feature.h"

namespace host::zeq {

// After its supports were changed: the links that still hold on `former` go onto the main support, at the nearest place
// that this really has. Without `former`, all links do that hold on geometry outside the supports. False without one.
bool RelinkToSupport(Feature& annotation, Feature* former);

}  // namespace host::zeq
