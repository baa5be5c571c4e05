#pragma once

#include "model/CutAndPaste.h"
#include "model/Feature.h"
#include "workbench/PasteTarget.h"

namespace host {

// Copies that came with their geometry stand on that exactly as their sources do, in views that look the same way.
void DrawLikeSources(const Features& sources, const QORBaseUnknown_Associations& map);
// Copies on other geometry were all pasted to the same place: where the user has clicked, or in the middle. There they
// keep the distances of their sources, and find clear places.
void PlaceCopies(const Features& sources, const QORBaseUnknown_Associations& map, const PasteTarget& target);

}  // namespace host
