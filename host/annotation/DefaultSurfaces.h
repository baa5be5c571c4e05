#pragma once

#include "model/Feature.h"

namespace host::zeq {

// False for a tolerance of form on geometry that can't have that form, such as the flatness of a cylinder.
bool CanHaveFormOf(const Feature& annotation, Feature& support);

}  // namespace host::zeq
