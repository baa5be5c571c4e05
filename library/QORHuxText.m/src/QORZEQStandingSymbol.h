#pragma once

#include "drafting/Drawing.h"

// Whether it is a roughness symbol or a note that stands on geometry without a leader.
bool QORZEQStandsOnGeometry(QORBaseUnknown* annotation);
// The symbol's link slides on the geometry, and the symbol goes as far towards the target as the link got.
void QORZEQSlideOnGeometry(QORIDftAnnotation& symbol, const QORMathPoint2D& target);
