#pragma once

// What the drawings of a view cover, found by their places.

#include <optional>
#include <vector>

#include "drafting/Cover.h"

namespace host {

// Follows a view from its beginning, so that no question has to read the whole view once it has filled.
void WatchNewView(const Feature& view);
// What the other drawings of the view cover near the drawing, at its present place. Nothing where more than `Crowd`
// drawings lie: no place is clear there.
inline constexpr std::size_t Crowd = 200;
std::optional<std::vector<const Cover*>> CoversRound(const Feature& drawing);
// What all other drawings of the view cover, for as long as none of them changes. Nothing in a view of more than
// `Crowd` drawings.
std::optional<std::vector<const Cover*>> FewInView(const Feature& drawing);
// What the drawing covers itself, until any drawing changes.
const Cover& CoverNow(const Feature& drawing);

}  // namespace host
