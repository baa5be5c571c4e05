#pragma once

// Where elements have their theoretically exact places.

#include "knowledge/PlaceDirections.h"

namespace host {

// Each place is told once, in full and from the first datum that can tell it: by its distance and angle about a datum
// axis, or by its distances in the directions of the datums or the part when `cartesian` is set or a plane comes first.
// Elements that lie alike are measured from each other. What is implied or listed already is left out.
void LocateFromDatums(Feature& annotation, const Features& datums, const Features& elements, bool cartesian);
// Tells only how they lie, by the angles.
void OrientToDatums(Feature& annotation, const Features& datums, const Features& elements);
// Tells how the directions lie, unless that goes without saying.
void LocateTurningDatum(Feature& annotation, const Features& datums, const Directions& directions);

}  // namespace host
