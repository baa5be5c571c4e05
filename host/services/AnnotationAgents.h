#pragma once

#include "command/Agents.h"

// The pick agent of commands on annotations. Its value is the path as it was picked; it makes no TTRS.
class QORPathElementAgentForXOV : public QORPathElementAgent {
public:
  using QORPathElementAgent::QORPathElementAgent;
};

// A click in empty space, which either indicates a point or stands for OK.
class QORDbcIndicationAgent : public QORIndicationAgent {
public:
  enum Style { Plain = 0, WantsPoint = 1, MeansOK = 3 };

  explicit QORDbcIndicationAgent(const char* name, Style style = Plain) : QORIndicationAgent(name), style_(style) {}
  void SetIndicationAgentStyle(Style style) { style_ = style; }
  Style GetIndicationAgentStyle() const { return style_; }

private:
  Style style_;
};
