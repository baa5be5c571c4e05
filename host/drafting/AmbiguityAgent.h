#pragma once

#include "command/Agents.h"

// A pick beside a preview may mean another element, or a dimension to line up with. This agent takes the latter.
class QORDbc3PtsAmbiguityAgent : public QORPathElementAgent {
public:
  explicit QORDbc3PtsAmbiguityAgent(const char* name) : QORPathElementAgent(name, "QORIDrwDimDimension") {}
};

// The agent's name in the 3D workbench.
using QORHux3PtsAmbiguityAgent = QORDbc3PtsAmbiguityAgent;
