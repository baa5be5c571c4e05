#pragma once

// What a metric thread is called, after ISO 261: "M10", or "M10x1" when its pitch isn't the coarse one; and a parallel
// pipe thread, after ISO 228: "G1/4". What follows that, such as the tolerance class of "M10-6H", stays as it is.

#include <optional>
#include <string>

namespace host {

std::size_t EndOfThreadSize(const std::string& designation);

struct NamedThread {
  // Nothing for any other designation, or for a coarse pitch that isn't known.
  static std::optional<NamedThread> Named(const std::string& name);
  std::string Designation() const;

  double diameter = 0;  // in millimetres
  double pitch = 0;
  std::string suffix;
  bool isOnPipe = false;
};

}  // namespace host
