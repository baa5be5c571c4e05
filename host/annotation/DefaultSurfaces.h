#pragma once

#include "model/Feature.h"

namespace host::zeq {

// A default tolerance of form that lists a surface which can't have that form. With a support, only that one counts.
bool ListsUnsuitableSurface(const Feature& annotation, Feature* support);

}  // namespace host::zeq
