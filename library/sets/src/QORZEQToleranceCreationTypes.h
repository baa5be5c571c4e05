#pragma once

#include <optional>

#include "annotation/Annotation.h"

// The code from which a set's factory makes a semantic tolerance like this one on that support. Nothing when its
// characteristic doesn't go with the support.
std::optional<int> QORZEQCreationTypeOf(QORIZEQ* tolerance, QORITTRS* support);
