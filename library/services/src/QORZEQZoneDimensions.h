#pragma once

#include "annotation/Annotation.h"

// The dimensions of a projected zone stand on the support of their tolerance, but measure the sketch of the zone.
std::vector<QORIZEQ_var> QORZEQZoneDimensionsOf(QORBaseUnknown* tolerance);
bool QORZEQIsZoneDimension(QORBaseUnknown* dimension);
