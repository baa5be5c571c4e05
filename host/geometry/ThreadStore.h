#pragma once

// Threads on holes and shafts.

#include "geometry/SolidStore.h"

namespace host {

struct Thread {
  Feature* feature;
  QORUnicodeString designation;  // without one of its own, what its sizes are called
  double diameter, pitch;
  bool internal;
  Shape cylinder;  // of the nominal diameter, from where the thread begins to where it ends
};
// The thread on that face, hole or shaft, or of that thread feature.
std::optional<Thread> ThreadOf(Feature* elementOrFeature);
// Of a thread, or of a hole or shaft that has one: its wall, then the copies of that in patterns. The first piece
// stands for a wall that is split.
Features ThreadedWallsOf(Feature* feature);

}  // namespace host
