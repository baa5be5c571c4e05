#pragma once

// What a metric thread is called, after ISO 261: "M10", or "M10x1" when its pitch isn't the coarse one.

#include <optional>
#include <string>

namespace host {

struct MetricThread {
  // Nothing for any other designation, or for a coarse pitch that isn't known.
  static std::optional<MetricThread> Named(const std::string& designation);
  std::string Designation() const;

  double diameter = 0;  // in millimetres
  double pitch = 0;
};

}  // namespace host
