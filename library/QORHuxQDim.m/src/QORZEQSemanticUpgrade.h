#pragma once

#include "annotation/Annotation.h"

// Makes non-semantic dimensions semantic, by the options that hold when it is constructed.
class QORZEQSemanticUpgrade {
public:
  QORZEQSemanticUpgrade();

  static bool IsUpgradeNeeded();
  bool IsNonSemanticAllowed() const { return nonSemanticAllowed_; }

  // The semantic dimension that has taken its place. Empty, and nothing has changed, when there is no valid one with
  // a tolerance.
  QORIZEQ_var Of(QORIZEQ* dimension) const;
  // In the words of the standard of its set.
  static void SendUpgradeErrorMsg(QORIZEQ* dimension);

private:
  bool Valuate(QORIZEQ* semantic) const;
  bool AddGeneralTol(QORIZEQ* semantic) const;

  const bool nonSemanticAllowed_;
  const bool addGeneralTolerance_;
  const int linearClass_, angularClass_;
};
