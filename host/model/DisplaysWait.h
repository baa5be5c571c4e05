#pragma once

#include <cstddef>

#include "model/LateType.h"

namespace host {

// While one lives, the model is half updated, or only tried out: who shows it hears of its changes when the last one
// has ended, once for each feature. Indexes, which must hear at once, are a `Watcher`.
class DisplaysWait {
public:
  DisplaysWait();
  DisplaysWait(const DisplaysWait&) = delete;
  ~DisplaysWait();

  // Everything that was written while it lives has been taken back.
  void ForgetAll();

private:
  const std::size_t begin_;
};

// The publisher sends the model event.
void TellDisplays(Feature& publisher, Feature& changed, Change change);

}  // namespace host
