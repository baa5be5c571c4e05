#pragma once

// The tolerance classes of ISO 286, for sizes up to 500 mm.

#include <optional>
#include <string_view>

namespace host::zeq {

// Deviations from a nominal value, in millimetres or radians.
struct Limits {
  double upper = 0, lower = 0;
};

// "H7", "g6". Known are the shafts c to h, js, k, m, n, p, r and s in the grades 4 to 18, and the holes of the same
// letters, from K on without grade 4. Nothing for any other class, and for a size at which the standard has none.
std::optional<Limits> LimitsOfFitClass(std::string_view name, double size);

}  // namespace host::zeq
