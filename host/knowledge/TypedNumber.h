#pragma once

#include <optional>

namespace host {

class Feature;

struct Miscount {
  int written;
  int there;
};

// What the user has written says "4x", but stands on another number of equal features. One that stands on a single
// feature may mean others like it.
std::optional<Miscount> MiscountOf(const Feature& annotation);

}  // namespace host
