#pragma once

#include <vector>

#include "component/Handle.h"

namespace host {

// Asks each object, and deletes those that agree with all that they take along. Supports that nothing uses afterwards
// go too.
void DeleteTogether(std::vector<QORBaseUnknown_var> objects);

}  // namespace host
