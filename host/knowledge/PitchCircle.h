#pragma once

// The theoretically exact dimensions of members that lie about an axis.

#include "model/Feature.h"

namespace host {

// A circle of holes has its diameter, its place unless it lies about a datum, its turn and its pitch. False, and
// nothing changes, when the members lie on no circle.
bool DimensionCircle(Feature& annotation, const Features& datums, const Features& members);
// The angle from one to the other about a datum that has an axis. False when there is none between them.
bool DimensionPitch(Feature& annotation, Feature* datum, Feature* from, Feature* to);

}  // namespace host
