#pragma once

#include "drafting/DraftingStore.h"

namespace host {

// An update has moved the drawing with its geometry, or back with that. It keeps in line with what it was in line with.
void NoteMoved(Feature& drawing);
// An update has carried the drawing along with its geometry. When all have found their places, it gives way to what it
// has come to cover only now.
void NoteCarried(Feature& drawing);
// The same when its text has grown, unless the user has put it there.
void NoteGrown(Feature& drawing);
bool IsCarried(const Feature& drawing);
// Whether the present update looks at that drawing yet, after the other one.
bool HasItsTurnAfter(Feature& drawing, Feature& other);
// The same when its view was turned under it; the next update looks then.
void NoteTurned(Feature& drawing);
// The user has dragged it there, or clicked: of two that are carried onto each other, the other one gives way.
void NotePutByHand(Feature& drawing);
bool IsPutByHand(const Feature& drawing);
// It means something else now, and the program finds its place.
void ForgetPutByHand(Feature& drawing);
// In the present undo step it has come to cover a text, or was made over one. What it covered before is as the user has
// left it.
bool HasComeOverText(Feature& drawing);
// Somebody has put it elsewhere: no update has carried it there, and it has given way to nothing.
void NotePutElsewhere(Feature& dimension);
// Another part hides the place that belongs to its arrow, or the wall where the line of a size belongs. It looks there
// again whenever parts change.
void NoteHidden(Feature& drawing);
// From now on what the program has placed also gives way to edges, holes and other parts that a change brings under it.
void WatchParts();

}  // namespace host
