#pragma once

// Instances, and holes and the like, that were deleted, or that a pattern has made until it got smaller: all their
// faces are lost at once.

#include "model/Feature.h"

namespace host {

// What a TTRS consists of without the features that it has lost.
struct Remainder {
  Feature* ttrs;
  Features present;
};
// Of all that stand on the features behind these RGE, on whatever face: also on a counterbore or a thread. None for an
// RGE that has lost its geometry in another way, nor where the rest is something else, such as the face into which a
// hole was drilled.
std::vector<Remainder> RemaindersWithout(const Features& rges);

// A lost face, and that which takes its place.
struct FaceInPlace {
  Feature *lost, *present;
};
// The wall of another hole takes the place of this one, whose hole is gone: so do its counterbore and its floor, for
// what stood on those.
std::vector<FaceInPlace> OtherFacesInPlace(const Feature& rge, Feature& picked);
// Where a TTRS begins at the face into which the lost hole was drilled, as the depth of that does, the face of the
// other hole takes the place of that component.
struct GroundInPlace {
  Feature *ttrs, *former, *present;
};
std::vector<GroundInPlace> GroundsInPlace(const Feature& rge, Feature& picked);

}  // namespace host
