#pragma once

// What the expert and the service of used kinds share. The TTRS have their geometry.

#include "knowledge/Expert.h"
#include "model/Feature.h"

namespace host {

QORZEQExpertTolerances KindsFor(Feature& ttrs, Feature* reference);
// Whether a tolerance of that characteristic, against its reference frame, makes sense there. That is a little more
// than what is proposed: an angularity may come to 90°, and the profile of two faces holds when they are no longer one
// plane.
bool CanBear(Feature& ttrs, const Feature& tolerance);
QORIZEQUsedKinds::Type GeometricTypeOf(Feature& ttrs);
// Schemas and the dimension of a chamfer belong to every type.
QORZEQExpertTolerances KindsOfType(int type);

}  // namespace host
