#pragma once

// Geometry that stands only for the exact dimensions of one annotation, such as the pitch circle of its holes.

#include "model/Feature.h"

namespace host {

// Whether the annotation, and no other, lists all dimensions of what that own TTRS stands for.
bool MeasuresAlone(const Feature& annotation, const Feature& ownTTRS);
// After the annotation has gone from one support to another: what was constructed on the former one goes along where
// its shape stays, so that nothing is lost with a member that the annotation has given up.
void TakeMeasuredAlong(const Feature& annotation, Feature& former);

}  // namespace host
