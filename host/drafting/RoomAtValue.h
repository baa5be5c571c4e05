#pragma once

// Without an arrow, a text or frame is read with the value of a size next to which it stands.

#include "model/Feature.h"

namespace host {

// A finish goes along the line of its size instead.
bool HangsOnValue(const Feature& drawing);
// Next to the value and what stands there already: rather where it is. Where a frame would be read with something else,
// it goes in line with the size, with an arrow. False for what doesn't hang there, and where there is no room: then it
// stays.
bool FindsPlaceAtValue(Feature& drawing);
// The best comes first: off the edges of the part, on these, close by other texts, and in a strange hole.
enum class PlaceAtValue { OffEdges, Read, NearOthers, Uncovered };
// The same for what the program has put there, if it no longer stands that well.
void KeepToValue(Feature& drawing, PlaceAtValue bearable);
// A frame in line with a size goes there, and loses its arrow, if that slants or is long, or if a datum would slant
// beside it.
void LeaveLineForValue(Feature& drawing);
// So that a datum can stand there. False where it would be read worse at the value: the caller takes that back.
bool LeavesLineToDatum(Feature& frame);
// Away from the value nobody knows what a frame is about: it gets an arrow, in line with the size, until it comes back.
void PointWhereAwayFromValue(Feature& drawing);

}  // namespace host
