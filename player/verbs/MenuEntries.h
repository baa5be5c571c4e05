#pragma once

#include "command/User.h"
#include "player/core/Verbs.h"

namespace player {

// On the ENTRY of an act, in the menu that is open; both close it. The second judges `offers|greys|lacks`.
void ChooseEntry(const Act& act, const std::vector<host::MenuEntry>& entries);
void ExpectEntry(const Act& act, const std::vector<host::MenuEntry>& entries);

}  // namespace player
