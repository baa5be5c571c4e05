#pragma once

// Where annotations find room on the geometry that they are about.

#include "math/Math.h"
#include "model/Feature.h"

namespace host::zeq {

// The one of these links by which the drawing keeps its distance: that of a leader, from its arrow. Null without links.
Feature* GuideAmong(const Features& links, const Feature& drawing);
// The same of an annotation; null for a dimension, and for one that stands on another annotation.
Feature* GuideOf(const Feature& annotation);
// At a point of its own: a dimension doesn't, nor what stands on another annotation.
bool HoldsOnGeometry(const Feature& annotation);
// On the wall of a hole, slot or pocket.
bool IsOnHole(const Feature& link);

// An annotation whose arrow ends on geometry stands off that as a new one does.
void StandLikeNew(const Feature& annotation);
// Of an annotation that the program has placed on geometry: so that it covers no other.
void StepAside(const Feature& annotation);
// Where the user has left it open at which point of its geometry: at one nearby where there is room for it.
void FindRoomOnGeometry(const Feature& annotation);
// What the program has placed gives way to the lines of a new dimension: texts and leaders to its extension lines, and
// arrows on surfaces to any that would make them mean the axis.
void ClearLines(Feature& dimension);
// An arrow stays where the user has clicked: sizes whose lines run there go elsewhere.
void LeadSizesOffArrowsOf(Feature& drawing);

}  // namespace host::zeq
