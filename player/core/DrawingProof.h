#pragma once

#include <cstdint>

namespace player {

// Proves that what counts as valid is shown where it belongs. What it finds raises host::Refusal.
class DrawingProof {
public:
  // After each act, unless a command is still at work: every leader ends on its geometry, as seen in its view, every
  // size can be measured, and a further update would change no drawing.
  void Observe();

private:
  std::uint64_t seenUntil_ = 0;
};

}  // namespace player
