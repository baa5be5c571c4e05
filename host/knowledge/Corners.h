#pragma once

// Where elements have their exact places that lie askew to their datums. Elements and datums are TTRS.

#include "knowledge/PlaceDirections.h"

namespace host {

// One for each element: the corner in which a wall meets the next one, along the axis about which they are turned; the
// middle of a slot or pocket; the mouth of a hole. None where they have even distances themselves, or no such corners.
Features CornersOf(Feature& annotation, const Features& datums, const Features& elements, const Directions& axes);

// To which its exact dimensions lead already.
Features ListedCorners(const Feature& annotation);

}  // namespace host
