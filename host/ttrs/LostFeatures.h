#pragma once

// Instances, and holes and the like, that were deleted, or that a pattern has made until it got smaller: all their
// faces are lost at once.

#include "model/Feature.h"

namespace host {

// All TTRS that stand on the features behind these RGE, on whatever face: also on a counterbore or a thread. None for
// an RGE that has lost its geometry in another way.
Features TTRSOnLostFeatures(const Features& rges);
// What is left of the TTRS without them. None when that is something else, such as the face into which a hole was
// drilled.
Features ComponentsWithoutFeatures(Feature& ttrs, const Features& rges);

// A lost face, and that which takes its place.
struct FaceInPlace {
  Feature *lost, *present;
};
// The wall of another hole takes the place of this one, whose hole is gone: so do its counterbore and its floor, for
// what stood on those.
std::vector<FaceInPlace> OtherFacesInPlace(const Feature& rge, Feature& picked);

}  // namespace host
