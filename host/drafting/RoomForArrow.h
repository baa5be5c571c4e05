#pragma once

// Where an arrow finds room on its geometry, and its drawing with it.

#include "drafting/DraftingStore.h"

namespace host {

// By that link it holds on its geometry, and may do so elsewhere: where it is clear.
void FindRoomForArrow(Feature& drawing, Feature& guide);
// The same after a change of the part, until another one brings the arrow to another place. It stays where the user has
// clicked, and its drawing where he has put that.
void FindRoomAnew(Feature& drawing);
// For a drawing that stands off its geometry in that direction, by its text alone or also by its arrows. Returns how
// far a step has led it.
QORMathVector2D MakeRoom(Feature& drawing, const QORMathVector2D& outward, bool arrowsStay = false);

}  // namespace host
