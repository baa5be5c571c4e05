#pragma once

#include <optional>

#include "command/Agents.h"

// Picks the planar support of a feature that is to be made in one part.
class QORFeatureImportAgent : public QORPathElementAgent {
public:
  using QORPathElementAgent::QORPathElementAgent;

  // The path of that part in a product. Without one, whatever is picked counts as the part's own.
  void SetActiveObjectPath(const QORPathElement& part) { part_ = part; }
  // What was picked, as a feature of the part; null without a pick. For the support of another instance, each call
  // gives the part a plane that lies where the support does now.
  QORPathElement_var GetElement();

private:
  std::optional<QORPathElement> part_;
};
