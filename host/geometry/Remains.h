#pragma once

#include "model/Feature.h"

namespace host {

// "QORPartRemains": marks the faces of a part of which its other features leave nothing. It is updated after all that
// makes them, and before whatever stands on them.
extern const LateType RemainsType;

// Tells it of a feature that has made faces.
void NoteMaker(Feature& maker);

}  // namespace host
