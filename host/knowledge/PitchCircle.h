#pragma once

// The theoretically exact dimensions of members that lie about an axis.

#include "model/Feature.h"

namespace host {

// Whether its members lie on a circle, at equal angles.
bool LiesEvenlyAboutAxis(Feature& pattern);
// Whether the annotation lists the diameter of a circle through the element.
bool LiesOnListedCircle(const Feature& annotation, Feature* element);
// A circle of holes has its diameter, its place unless it lies about a datum, its turn and its pitch. False, and
// nothing changes, when the members lie on no circle.
bool DimensionCircle(Feature& annotation, const Features& datums, const Features& members);
// Members that lie about the axis of a datum have their distances from that, their turn and the angles between them.
void DimensionAbout(Feature& annotation, const Features& datums, Feature* axis, const Features& members);

}  // namespace host
