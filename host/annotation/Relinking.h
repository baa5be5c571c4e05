#pragma once

#include <optional>

#include "math/Math.h"
#include "model/Feature.h"

namespace host::zeq {

// Several annotations go to other geometry together. `leader` is the annotation that the user has chosen: that one goes
// where he has clicked, and the others keep their distance from it.
struct Arrival {
  const Feature* leader = nullptr;
  std::optional<QORMathPoint> clicked;
};

// After the supports of the annotation were changed: its links that still hold on `former` go onto the main support.
// The drawing goes along, and finds its place as far off the support as it stood off the former geometry. Without
// `former`, all links go that hold on geometry outside the supports. False when the annotation has no support.
bool RelinkToSupport(Feature& annotation, Feature* former, const Arrival& arrival = {});

// Each arrow of a copy on several surfaces ends on the surface that stands for the one at which the source points.
void PointLikeSource(const Feature& copy, const Feature& source);

}  // namespace host::zeq
