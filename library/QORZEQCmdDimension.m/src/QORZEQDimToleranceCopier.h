#pragma once

#include <map>
#include <optional>

#include "annotation/Annotation.h"
#include "parameters/Parameter.h"

// Carries the limits of size of one semantic dimension on to the next of the same kind.
class QORZEQDimToleranceCopier {
public:
  void ReadFrom(QORIZEQ* dimension);
  void ApplyTo(QORIZEQ* dimension) const;

private:
  std::map<const char*, int> integers_;
  std::map<const char*, bool> flags_;
  std::map<const char*, QORIParmValue_var> values_;
  std::optional<double> excess_;  // of a single limit over the size
  QORUnicodeString generalClass_;
  bool showsPitch_ = false;
};
