#pragma once

#include "ttrs/DerivedTTRS.h"

namespace host::zeq {

// The equal features that a "4x" of the annotation would count on that support; none when it is no pattern.
MembersOfPattern FeaturesCountedBy(const Feature& annotation, Feature& support);
// The drawing of a size or a frame says on how many it stands now. When all are lost, it goes on saying the last
// number.
void CountFeatures(Feature& annotation);
// A tolerance, datum, finish or note on several surfaces that aren't equal gets an arrow to each, where neither a
// number nor a size tells of the others.
void PointAtEachSurface(const Feature& annotation);

}  // namespace host::zeq
