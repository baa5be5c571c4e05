#pragma once

// What a dimension writes beside its line.

#include "model/Feature.h"

namespace host {

QORUnicodeString TextOfDimension(const Feature& dimension);
// A length or an angle, not rounded, as the precision of the value could round it away: "0.015", "0.5°", "0°20′".
QORUnicodeString ShownDeviationOf(const Feature& dimension, double deviation);

// A size itself, and not a deviation: "25.015 MAX".
struct SingleLimit {
  double size;
  bool isMaximum;
};
QORUnicodeString ShownSingleLimit(const Feature& dimension, const SingleLimit& limit);
// Nothing when the drawing has other limits, or none.
std::optional<SingleLimit> SingleLimitIn(const Feature& dimension);

}  // namespace host
