#pragma once

#include "command/StateCommand.h"

class QOROtherDocumentAgent;

// What runs for the other documents. It is made by the name of its class, and its agents hear only their picks.
class QORMultiDocumentCommand : public QORStateCommand {
public:
  explicit QORMultiDocumentCommand(const char* name) : QORStateCommand(name, QORCommandModeBeside) {}

protected:
  // Null when something else has started it.
  QOROtherDocumentAgent* GetAgent() const;
  // The agent has the path when the command has ended.
  void ReturnValue(const QORPathElement* path);
};

// Valued by what the user picks in the window of another document than that of its command, or has selected there
// when that window comes to the front.
class QOROtherDocumentAgent : public QORStateCommand {
public:
  QOROtherDocumentAgent(const char* name, const char* commandClass)
      : QORStateCommand(name, QORCommandModeBeside), commandClass_(commandClass) {}

  HRESULT BuildGraph() override;
  void InitializeAcquisition() override;
  QORPathElement* GetValue() const { return value_; }

  // For the engine: whether the agent waits for picks in other windows.
  static bool Holds(const QORCommand& agent);

private:
  friend class QORMultiDocumentCommand;
  QORString commandClass_;
  QORPathElement_var value_;
};
