#pragma once

// What the drawings of a view cover, found by their places.

#include <optional>
#include <vector>

#include "drafting/Cover.h"

namespace host {

// So that no question has to read it whole when it has filled.
void WatchNewView(const Feature& view);
// What the other drawings of its view cover near that one, where it is now. No question looks at the whole view.
// Nothing where more than `Crowd` drawings lie: no place is clear there.
inline constexpr std::size_t Crowd = 200;
std::optional<std::vector<const Cover*>> CoversRound(const Feature& drawing);
// All others of its view, wherever they lie, for as long as these stay there. Nothing where they could be a crowd.
std::optional<std::vector<const Cover*>> FewInView(const Feature& drawing);
// What the drawing covers itself, until any drawing changes.
const Cover& CoverNow(const Feature& drawing);

}  // namespace host
