#pragma once

// Bolt holes and the like that a pattern has made until it got smaller.

#include "model/Feature.h"

namespace host {

// What is left of the TTRS without them. None when that is something else, such as the face into which they were
// drilled.
Features PresentComponentsOf(Feature& ttrs);
// All of its document that stand on a former copy of the same pattern, on whatever face: also on its counterbores.
Features TTRSOnFormerCopiesLike(const Feature& rge);

}  // namespace host
