/*
 * Wraps a single path agent as a command, so that the same pick can serve as an agent within the
 * import and as the step of a command in another document's window.
 */
#pragma once

#include "command/StateCommand.h"
#include "geometry/Product.h"
#include "services/AnnotationAgents.h"

// Lets the user pick a set that can be imported into a part.
class QORHuxAnnotSetSelectionCmd : public QORStateCommand {
public:
  explicit QORHuxAnnotSetSelectionCmd(QORIPrtPart* part)
      : QORStateCommand("QORHuxAnnotSetSelectionCmd", QORCommandModeBeside), part_(part) {}

  HRESULT BuildGraph() override;
  void InitializeAcquisition() override;
  // Null until BuildGraph has made the agent.
  QORPathElement* GetValue() const { return setAgent_ ? setAgent_->GetValue() : nullptr; }

private:
  bool FilterSet(QORPathElementAgent* agent);
  static bool IsImportableSet(QORBaseUnknown* set);

  QORIPrtPart_var part_;
  QOROwned<QORPathElementAgentForXOV> setAgent_;
};
