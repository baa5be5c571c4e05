#pragma once

// What the names in a macro stand for.

#include <string>

#include "command/InWork.h"

namespace host {

// By display name, in the part in work and then in the product shown; "Plate.2/Bore/wall" leads through an instance.
// Raises Refusal, naming what there is.
Feature& FindNamed(const std::string& name);

}  // namespace host
