#pragma once

#include "command/Agents.h"

// An icon that a command offers in the palette of its editor. A click values it.
class QORSktCheckAgent : public QORDialogAgent {
public:
  // The button's title is the text "<resource>.Title" of its command.
  explicit QORSktCheckAgent(const char* resource) : QORDialogAgent(resource) {}
  // The buttons that the user sees, in the order in which they came.
  static std::vector<QORSktCheckAgent*> InPalette();

  void ShowInPalette(bool shown);
  QORUnicodeString GetTitle();
};
