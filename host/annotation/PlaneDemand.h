#pragma once

#include "drafting/DimensionFigure.h"
#include "model/Feature.h"

namespace host::zeq {

// The dimension's support or, of a pattern, the member that stands for all. Two equal holes also have a distance.
Feature* DimensionedPartOf(const Feature& dimension);
// In which planes the annotation can be read: ask the figure's `Suits`. Only its support and its type count, so it
// needs no drawing. Every plane suits what has neither a size nor a zone with a direction, and no projected zone.
DimensionFigure DemandOnPlane(const Feature& annotation);

}  // namespace host::zeq
