#pragma once

#include <optional>

#include "math/Math.h"
#include "model/Feature.h"

namespace host::zeq {

// Several annotations go to other geometry together. The leader is the one that the user has chosen; it goes where he
// has clicked, and the others keep their distance from it.
struct Arrival {
  const Feature* leader = nullptr;
  std::optional<QORMathPoint> clicked;
  bool isTrial = false;  // the annotations come back, so none looks for a clear place
};

// After its supports were changed: the links that still hold on `former` go onto the main support, and the drawing with
// them. It stands off the support as it stood off the former geometry, and covers no other drawing. Without `former`,
// all links go that hold on geometry outside the supports. False without a support.
bool RelinkToSupport(Feature& annotation, Feature* former, const Arrival& arrival = {});

// Each arrow of a copy on several surfaces ends on the surface that stands for the one at which the source points.
void PointLikeSource(const Feature& copy, const Feature& source);

}  // namespace host::zeq
