#pragma once

#include "player/core/Facts.h"
#include "player/core/Verbs.h"

namespace player {

// Judges the `is|are|contains|lacks VALUE...` of an act on one fact; a failure says what was there.
void Expect(const Act& act, const std::string& subject, const Facts& facts, const std::string& factName);

}  // namespace player
