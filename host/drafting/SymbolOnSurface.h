#pragma once

#include "model/Feature.h"

namespace host {

// A roughness symbol without a leader stands on its geometry, outside the material.

// Whether the link is that of such a symbol.
bool StandsOnTarget(const Feature& link);
bool StandsOnSurface(const Feature& drawing);
// The first puts the symbol onto its geometry, and both turn it with the geometry. Any other drawing stays as it is.
void PutOnTarget(Feature& drawing);
void TurnWithTarget(Feature& drawing);
// The symbol gets a leader, and further leaders can lead to other surfaces. Any other drawing stays as it is.
void LeaveSurface(Feature& drawing);

}  // namespace host
