#pragma once

// Which elements of a hole, pad ... its parameters measure.

#include "model/Feature.h"

namespace host {

// The parameter that measures just these elements of the solid; null without one.
const PartKey* ParameterOn(const Feature& solid, const Features& elements);
// What it measures on another solid of the same kind; nothing when that lacks an element.
Features ElementsMeasuredBy(const PartKey& parameter, const Feature& solid);

}  // namespace host
