#pragma once

#include <string>

#include "model/Attributes.h"

namespace player {

// The faces, edges and points under these TTRS, as a scenario names them; "lost" for one that is gone.
std::vector<std::string> NamesOfGeometry(const host::Features& supports);

}  // namespace player
