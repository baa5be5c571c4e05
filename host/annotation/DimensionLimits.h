#pragma once

// The type and the limits of a semantic dimension.

#include "annotation/DimensionKinds.h"
#include "annotation/DimensionStore.h"

namespace host::zeq {

bool IsDimensionType(int code);
bool IsAngular(const Feature& dimension);
// Its limits are angles or lengths, as the type says; a change from the one to the other makes them anew, at 0.
void SetTypeOfDimension(Feature& dimension, int code);

}  // namespace host::zeq
