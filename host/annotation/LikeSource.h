#pragma once

// How copies stand on other geometry as their sources do on theirs.

#include <span>

#include "model/Feature.h"

namespace host::zeq {

struct Pasted {
  Feature* copy;
  const Feature* source;
};
// Copies of annotations on one geometry were all pasted to one place. Their arrows keep their distances there, from the
// middle of the geometry or, where the user has clicked, from the first arrow.
void ShowLikeSources(std::span<const Pasted> group, bool firstStays);
// When the geometry of the copy lies where that of its source does, and is seen the same way, the copy stands as its
// source does. Else false.
bool StandLikeSource(Feature& copy, const Feature& source);

}  // namespace host::zeq
