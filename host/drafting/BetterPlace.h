#pragma once

#include "drafting/DraftingStore.h"

namespace host {

// For a text that the program has put beside an arrow on geometry, and that stands badly there: it goes to the best of
// all places round its arrow and, unless that has to stay, round others along the geometry. Returns how much further
// off its arrow that is.
QORMathVector2D FindBetterPlace(Feature& drawing, bool arrowStays);

}  // namespace host
