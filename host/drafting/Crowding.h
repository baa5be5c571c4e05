#pragma once

#include "drafting/DraftingStore.h"

namespace host {

// A drawing that has covered that box follows its geometry. When all have done so, it gives way to what it has come to
// cover only now. It is back in its place as soon as the geometry is.
void NoteCarried(Feature& drawing, const DrawingBox& former);

}  // namespace host
