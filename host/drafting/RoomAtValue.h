#pragma once

// Without an arrow, a text or frame is read with the value of a size next to which it stands.

#include "drafting/Clearance.h"

namespace host {

// A finish goes along the line of its size instead.
bool HangsOnValue(const Feature& drawing);
// And not with another text, nor as about the hole in which it lies.
bool IsReadWithValue(Feature& drawing);
// Next to the value and what stands there already, off the edges of the part or, at worst, on these. False when there
// is no room: then it stays where it is.
bool GoesToValue(Feature& drawing, OnPart onPart = OnPart::AtWorst);
// A frame in line with a size goes there, and loses its arrow, if that slants or is long.
void LeaveLineForValue(Feature& drawing);

}  // namespace host
