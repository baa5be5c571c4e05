#pragma once

#include "model/Feature.h"

namespace host {

// The next older position, after that one if it is given, with which this one is one requirement, so that their
// features are also held in their places to each other. Under ASME these are all to the same datums, unless a text on
// the frame of one says "SEP REQT". Null when there is none.
Feature* NextHeldTogetherWith(const Feature& tolerance, const Feature* after = nullptr);

}  // namespace host
