#pragma once

#include "component/Registration.h"

// The kinds that behave alike, as QOR_EXTENSION takes them. An extension that serves further ones adds them, and says
// why.

// What is drawn as a text, a symbol or a frame.
#define QOR_LABELS                                                                                              \
  "QORZEQText QORZEQFlagNote QORZEQNoa QORZEQWeld QORZEQRoughness QORZEQNonSemanticDatum QORZEQNonSemanticGDT " \
  "QORZEQNonSemanticTarget QORZEQDatum QORZEQTarget QORZEQToleranceWithoutDRF QORZEQToleranceWithDRF QORZEQCoordDim"

#define QOR_DIMENSIONS "QORZEQNonSemanticDimension QORZEQDimension QORZEQBasicDim"

#define QOR_EDITABLE_GEOMETRY                                                                  \
  "ZEQPoint ZEQLine ZEQPlane ZEQCircle ZEQCylinder ZEQThread ZEQCGPoint ZEQCGLine ZEQCGPlane " \
  "ZEQCGCircle ZEQCGCylinder ZEQCGCurve ZEQCGThread"

// The curve along a chain of edges leaves nothing to edit.
#define QOR_CONSTRUCTED_GEOMETRY QOR_EDITABLE_GEOMETRY " ZEQCurve"
