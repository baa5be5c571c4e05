#pragma once

#include "command/Engine.h"
#include "player/core/Verbs.h"

namespace player {

// Holds the keys of an act's `[with shift|control]` while it lives.
class Holding {
public:
  explicit Holding(const Act& act) {
    host::TheEngine().heldKeys =
        (act.Has("shift") ? host::ShiftKey : 0) | (act.Has("control") ? host::MultiSelectKey : 0);
  }
  Holding(const Holding&) = delete;
  ~Holding() { host::TheEngine().heldKeys = 0; }
};

}  // namespace player
