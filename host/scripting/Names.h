#pragma once

// What the names in a macro stand for.

#include <string>

#include "model/Feature.h"

namespace host {

// Null while a product is in work, or nothing is open.
Feature* PartInWork();
// The root product of the document that is shown.
Feature* ProductShown();
// By display name, in the part in work and then in the product shown; "Plate.2/Bore/wall" leads through an instance.
// Raises Refusal, naming what there is.
Feature& FindNamed(const std::string& name);

}  // namespace host
