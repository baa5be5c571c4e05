#pragma once

#include "model/Attributes.h"

namespace host {

// While it is true, what uses the feature isn't updated: the user hasn't asked for that yet.
inline constexpr Attribute<bool> HeldBack{"HeldBack"};
// While one of these lives, an update takes along what is held back.
class FullUpdate {
public:
  FullUpdate();
  FullUpdate(const FullUpdate&) = delete;
  ~FullUpdate();
};

// For what has to wait until all features are up to date, and writes then. It runs once, however often it was asked
// for. False while no update runs: it waits for the next one then.
bool AfterUpdate(void (*act)());

}  // namespace host
