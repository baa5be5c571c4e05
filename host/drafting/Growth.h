#pragma once

#include "drafting/DraftingStore.h"
#include "drafting/NumberFormat.h"

namespace host {

// When a drawing has been placed: from now on it grows from there.
void NoteExtent(Feature& drawing);
// Its updates measure all boxes in the number format of that time. They would write otherwise when the user has changed
// nothing but the editor's format, and cost what can be redone.
QORNumberFormat FormatWhenPlaced(const Feature& drawing);
// A text that has changed makes room for what it hangs on.
void GrowAwayFromHook(Feature& drawing);

}  // namespace host
