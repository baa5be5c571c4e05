#pragma once

#include "math/Math.h"
#include "parameters/Parameter.h"

// The user may type `least` or more. Both are millimetres, and a step that was set before stays.
inline void QORZEQBoundSize(QORIVbeParm* size, double step, double least = 0) {
  constexpr double SmallestStep = 1e-10;
  const QORIParmRange_var range = Ask(size, &QORIVbeParm::GetRange);
  if (!range) return;
  range->SetRange(least, QORVbe::True, QORMathInfinite, QORVbe::True);
  if (double present = 0; SUCCEEDED(range->GetStep(&present)) && present < SmallestStep) range->SetStep(step);
}
