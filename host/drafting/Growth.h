#pragma once

#include "drafting/DraftingStore.h"
#include "drafting/NumberFormat.h"

namespace host {

// When a drawing has been placed: from now on it grows from there.
void NoteExtent(Feature& drawing);
// The updates of a drawing measure all boxes in the number format in which it was placed. In the editor's present one
// they would write something whenever the user changes that alone, and cost what can be redone.
QORNumberFormat FormatWhenPlaced(const Feature& drawing);
// A text that has changed makes room for what it hangs on.
void GrowAwayFromHook(Feature& drawing);

}  // namespace host
