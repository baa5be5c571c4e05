#pragma once

// Where the user works.

#include "model/Feature.h"

namespace host {

// Null while a product is in work, or nothing is open.
Feature* PartInWork();
// The root product of the document that is shown.
Feature* ProductShown();

}  // namespace host
