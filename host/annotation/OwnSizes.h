#pragma once

#include "model/Feature.h"

namespace host::zeq {

// A text can tell sizes of the feature under it, such as the diameter of a bore. When it goes to another feature, it
// tells those of that one, even if its own has been deleted before.

// The places of its text that show a parameter.
Features TextLinksOf(const Feature& annotation);
// Notes which of them tell a size of the feature that is under it now.
void NoteOwnSizes(const Feature& annotation);
// After its supports were changed. What the new feature lacks stays as it is.
void TellOwnSizes(const Feature& annotation);

}  // namespace host::zeq
