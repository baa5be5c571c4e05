#pragma once

// The general tolerances of ISO 2768-1.

#include <optional>

#include "annotation/DimensionStore.h"

namespace host::zeq {

// From fine to very coarse.
const Texts& GeneralToleranceClasses();
// Plus and minus, in millimetres or radians. Nothing without a class, or for a size that the class doesn't cover.
std::optional<double> GeneralDeviationOf(const Feature& dimension);

}  // namespace host::zeq
