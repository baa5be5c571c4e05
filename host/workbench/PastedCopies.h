#pragma once

// What raw copies need to stand by themselves in their new document.

#include "model/CutAndPaste.h"
#include "model/Feature.h"

namespace host {

// Leaves out the reference frames whose like the document has already: tolerances that were copied with such a frame
// hang on its like.
void LeaveOutKnownFrames(Features& sources, QORBaseUnknown_Associations& map);
void CreateNamedCopy(Feature& source, QORBaseUnknown_Associations& map);
// To be called before anything is updated: a copied support that nothing uses yet would be given up.
void TurnToCopiedGeometry(Feature& copy, const QORBaseUnknown_Associations& map);
// Puts the copy where it belongs. An error tells why the copy can't be there.
void Settle(Feature& copy, QORBaseUnknown_Associations& map, QORICutAndPastable::Destinations destinations);
// After a paste, no copy may lean on the clipboard, and none stays that has found no use.
void LetGoOfClipboard(const Features& made, const QORBaseUnknown_Associations& map);

}  // namespace host
