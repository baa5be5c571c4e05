#pragma once

// What raw copies need to stand by themselves in their new document.

#include "model/CutAndPaste.h"
#include "model/Feature.h"

namespace host {

// A tolerance that was copied with its frame hangs on the like of that, where there is one.
void LeaveOutKnownFrames(Features& sources, QORBaseUnknown_Associations& map);
void CreateNamedCopy(Feature& source, QORBaseUnknown_Associations& map);
// Before anything is updated: a copied support that nothing uses yet would be given up.
void TurnToCopiedGeometry(Feature& copy, const QORBaseUnknown_Associations& map);
// Puts it where it belongs. An error tells why it can't be there.
void Settle(Feature& copy, QORBaseUnknown_Associations& map, QORICutAndPastable::Destinations destinations);
// Nothing that was made may lean on the clipboard, and nothing stays that has found no use.
void LetGoOfClipboard(const Features& made, const QORBaseUnknown_Associations& map);

}  // namespace host
