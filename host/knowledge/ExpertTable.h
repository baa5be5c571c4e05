#pragma once

// What the expert and the service of used kinds share. The TTRS have their geometry.

#include "knowledge/Expert.h"
#include "model/Feature.h"

namespace host {

QORZEQExpertTolerances KindsFor(Feature& ttrs, const Feature* reference);
QORIZEQUsedKinds::Type GeometricTypeOf(Feature& ttrs);
// Schemas and the dimension of a chamfer belong to every type.
QORZEQExpertTolerances KindsOfType(int type);

}  // namespace host
