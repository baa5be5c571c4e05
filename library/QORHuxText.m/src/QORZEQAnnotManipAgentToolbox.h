#pragma once

class QORBaseUnknown;
class QORCommand;

// Gives the annotation that a command creates or edits its handles, and takes them away again.
class QORZEQAnnotManipAgentToolbox {
public:
  // Null without an annotation.
  static QORCommand* CreateManipAgent(QORBaseUnknown* annotation);
  // The agent must not be used afterwards. Null does nothing.
  static void ReleaseManipAgent(QORBaseUnknown* agent);
};
