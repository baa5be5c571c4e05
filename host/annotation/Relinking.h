#pragma once

#include <optional>

#include "math/Math.h"
#include "model/Feature.h"

namespace host::zeq {

// Of several annotations that go to other geometry together, the one that the user has chosen, and where he has clicked
// for it. The others keep their distance from that.
struct Arrival {
  const Feature* leader = nullptr;
  std::optional<QORMathPoint> clicked;
  bool isTrial = false;  // they don't stay there, so none looks for a clear place
};

// After its supports were changed: the links that still hold on `former` go onto the main support, and the drawing with
// them. It stands off that as it stood off the former geometry, and covers no other. Without `former`, all links go
// that hold on geometry outside the supports. False without a support.
bool RelinkToSupport(Feature& annotation, Feature* former, const Arrival& arrival = {});

// Of a copy on several surfaces, each arrow ends on the one that stands for that of its source.
void PointLikeSource(const Feature& copy, const Feature& source);

}  // namespace host::zeq
