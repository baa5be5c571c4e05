#pragma once

// What a metric thread is called, after ISO 261: "M10", or "M10x1" when its pitch isn't the coarse one; and a parallel
// pipe thread, after ISO 228: "G1/4". One in inches goes by its sizes, "Ø6.35x1.27", unless the part names it. What
// follows that, such as the tolerance class of "M10-6H", stays as it is.

#include <optional>
#include <string>

#include "model/Attributes.h"

namespace host {

std::size_t EndOfThreadSize(const std::string& designation);
// The tolerance classes of ISO 965 are those of metric threads, with a capital for an internal one.
// False when the designation names one that the thread can't have.
bool NamesPossibleClass(const std::string& designation, bool isInternal);
// Those that it can have beside its designation. One that stands in there is the only one.
const Texts& ThreadClassesBeside(const std::string& designation, bool isInternal);

struct NamedThread {
  // Nothing for any other designation, or for a coarse pitch that isn't known.
  static std::optional<NamedThread> Named(const std::string& name);
  std::string Designation() const;

  double diameter = 0;  // in millimetres
  double pitch = 0;
  std::string suffix;
  std::string_view sign = "M";
};

}  // namespace host
