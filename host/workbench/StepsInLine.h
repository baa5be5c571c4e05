#pragma once

// A bore that changes its diameter is made of several holes, and a shaft of several pins.

#include <utility>

#include "geometry/Shape.h"
#include "model/Feature.h"

namespace host {

struct Step {
  bool IsOpposedTo(const Step& other) const { return wall.Direction() * other.wall.Direction() < 0; }
  // Wherever they lie: a thread is like a thread, then the diameter counts.
  std::pair<bool, double> UnlikenessTo(const Step& other) const;

  Feature* first;  // of the elements of that hole or pin, which stands for it
  Shape wall;
  bool isThreaded;
};
using Steps = std::vector<Step>;

// That of the hole or pin itself first, then those with which it runs on in line. Empty for anything else.
Steps StepsInLineWith(Feature& first);
// For each of them its like among the others, as seen from the first ones, which are a pair. Null without one.
Features LikesOfSteps(const Steps& steps, const Steps& others);

}  // namespace host
