#pragma once

// The tolerance classes of ISO 286.

#include <optional>
#include <string_view>

namespace host::zeq {

// Deviations from a nominal value, in millimetres or radians.
struct Limits {
  double upper = 0, lower = 0;
};

// Whether the standard has a class of that name, such as "H7", "g6" or "ZA8".
bool IsFitClass(std::string_view name);
// Known are the shafts c to h, js, k, m, n, p, r and s in the grades 4 to 18, and the holes of the same letters, from K
// on without grade 4, up to 500 mm. Nothing for any other class, and for a size at which the standard has none.
std::optional<Limits> LimitsOfFitClass(std::string_view name, double size);

}  // namespace host::zeq
