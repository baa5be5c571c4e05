#pragma once

// An annotation that is about no geometry in particular, as the default for all surfaces is, stands beside the parts.
// Over one, it would be read as about what lies there.

#include <optional>

#include "drafting/DraftingStore.h"

namespace host {

// A drawing without links and leaders.
bool IsAboutNoPlace(const Feature& drawing);
// Round all parts that the document of the drawing shows; nothing without a solid.
std::optional<DrawingBox> BoxRoundParts(const Feature& drawing);
// It leaves them by the shortest way, and covers no other drawing there.
void StandBesideParts(Feature& drawing);

}  // namespace host
