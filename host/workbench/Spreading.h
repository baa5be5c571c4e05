#pragma once

#include "model/CutAndPaste.h"
#include "model/Feature.h"
#include "workbench/PasteTarget.h"

namespace host {

// Copies of these annotations were all pasted to the same place: where the user has clicked, or in the middle of the
// geometry. Finds places for the copies there like those of their sources, clear of each other.
void Spread(const Features& sources, const QORBaseUnknown_Associations& map, const PasteTarget& target);

}  // namespace host
