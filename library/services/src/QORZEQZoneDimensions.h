#pragma once

#include "annotation/Annotation.h"

// The dimensions of a projected zone stand on the feature that their tolerance prolongs, but measure the sketch of the
// zone.
std::vector<QORIZEQ_var> QORZEQZoneDimensionsOf(QORBaseUnknown* tolerance);
// Of a pattern, its last member.
QORITTRS_var QORZEQProlongedFeatureOf(QORITTRS* support);
bool QORZEQIsZoneDimension(QORBaseUnknown* dimension);
