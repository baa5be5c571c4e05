#pragma once

#include "model/Feature.h"

namespace host {

// A roughness symbol without a leader stands on its geometry, outside the material.

// Whether the link is that of such a symbol.
bool StandsOnTarget(const Feature& link);
bool StandsOnSurface(const Feature& drawing);
// Onto its geometry, and turned with that. Anything else stays as it is.
void PutOnTarget(Feature& drawing);
void TurnWithTarget(Feature& drawing);
// It gets a leader, beside which others can lead to further surfaces. Anything else stays as it is.
void LeaveSurface(Feature& drawing);

}  // namespace host
