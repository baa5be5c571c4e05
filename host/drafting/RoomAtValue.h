#pragma once

// Without an arrow, a text or frame is read with the value of a size next to which it stands.

#include "model/Feature.h"

namespace host {

// A finish goes along the line of its size instead.
bool HangsOnValue(const Feature& drawing);
// And not with another text, nor as about the hole in which it lies.
bool IsReadWithValue(Feature& drawing);
// The best comes first: off the edges of the part, on these, and so near to other texts that it might be read with
// them.
enum class PlaceAtValue { OffEdges, Read, Uncovered };
// Next to the value and what stands there already. False when there is no such place: then it stays where it is.
bool GoesToValue(Feature& drawing, PlaceAtValue worst = PlaceAtValue::Read);
// The same for what hangs there already, when it no longer stands that well.
void KeepToValue(Feature& drawing, PlaceAtValue bearable);
// A frame in line with a size goes there, and loses its arrow, if that slants or is long.
void LeaveLineForValue(Feature& drawing);

}  // namespace host
