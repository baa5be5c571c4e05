#pragma once

#include "drafting/DimensionFigure.h"
#include "model/Feature.h"

namespace host::zeq {

// In which planes the annotation can be read: ask the figure's `Suits`. Only its support and its type count, so it
// needs no drawing. Every plane suits what has neither a size nor a zone direction.
DimensionFigure DemandOnPlane(const Feature& annotation);

}  // namespace host::zeq
