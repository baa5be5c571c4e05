#pragma once

// What several annotations say of features that are alike.

#include "model/Feature.h"

namespace host::zeq {

// Null for what may well be said of some of several, as a note is. An exact size belongs to its tolerance.
const LateType* TypeSpeakingOfAll(const Feature& annotation);
// Of two annotations of one such type: both sizes of a thread, say, or both tolerances of position.
bool SayTheLike(const Feature& a, const Feature& b);

}  // namespace host::zeq
