#pragma once

// Short sizes lie near the part and each longer one outside them, whichever was made first.

#include <span>

#include "model/Feature.h"

namespace host {

// A new dimension goes off what it measures until it covers nothing. Longer ones that the program has placed there go
// further out.
void PlaceInOrder(Feature& dimension);
// Several in turn, from the innermost to the outermost.
void PlaceInOrder(std::span<Feature* const> dimensions);
// Wherever they stood, and in whatever order.
void PlaceAnew(Features dimensions);
// The same for one that an update has brought into the way of others. All come back with their geometry.
void GiveWayInOrder(Feature& dimension);
// In line with the size of a circle, a leader may run through a strange hole: the two turn round the centre then. Where
// the wall is seen from the side, its arrow may end on a keyway: the size goes elsewhere with it, or changes ends.
void TurnOffHoles(Feature& drawing);
// Round their centres, for values that find no room else.
enum class OthersTurn { Yes, No };
// Sizes go elsewhere whose values its lines run through; it does so itself if its value lies on those of others.
void ClearValues(Feature& drawing, OthersTurn othersTurn = OthersTurn::Yes);
// Where a change of its length has left short ones outside longer ones, they take their lines. False when none does.
bool KeepInOrder(Feature& dimension);
// With extension lines, and where the program has put it.
bool MayGoFurtherOut(const Feature& dimension);
// Whether it stands outside such a longer one.
bool IsOutOfOrder(const Feature& dimension);

}  // namespace host
