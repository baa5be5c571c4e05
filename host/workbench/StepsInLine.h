#pragma once

// A bore changes its diameter in steps, be they one hole with a counterbore or several holes. So does a shaft.

#include <utility>

#include "geometry/Shape.h"
#include "model/Feature.h"

namespace host {

struct Step {
  static Step Of(Feature& roundFace);

  bool IsOpposedTo(const Step& other) const { return wall.Direction() * other.wall.Direction() < 0; }
  // Wherever they lie: a thread is like a thread, then the diameter counts.
  std::pair<bool, double> UnlikenessTo(const Step& other) const;

  Feature* face;
  Shape wall;
  bool isThreaded;
};
using Steps = std::vector<Step>;

// That face first, then those with which it runs on in line.
Steps StepsInLineWith(Feature& roundFace);
// For each of them its like among the others, as seen from the first ones, which are a pair. Null without one.
Features LikesOfSteps(const Steps& steps, const Steps& others);

}  // namespace host
