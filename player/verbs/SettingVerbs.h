#pragma once

#include <ostream>

namespace player {

// Every setting that the workbench reads or writes, with a line on what it does.
void PrintSettings(std::ostream& out);

}  // namespace player
