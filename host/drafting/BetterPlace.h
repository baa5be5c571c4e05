#pragma once

#include "drafting/DraftingStore.h"

namespace host {

// For a text with an arrow that the program has placed, and that stands badly: it goes to the best of all places round
// the end of its arrow and, where that is on geometry and needn't stay, round others along that. Returns how much
// further off the arrow that is.
QORMathVector2D FindBetterPlace(Feature& drawing, bool arrowStays);
// The same in line with a size, or next to the value of that.
void FindBetterPlaceWithSize(Feature& drawing);
// What a reader still has against its place may be over when others go elsewhere: their arrows stay.
void LetOthersFindBetterPlaces(Feature& drawing);

}  // namespace host
