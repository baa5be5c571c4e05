#include "command/OtherDocument.h"

#include "component/Registration.h"

QOROtherDocumentAgent* QORMultiDocumentCommand::GetAgent() const {
  return dynamic_cast<QOROtherDocumentAgent*>(GetFather());
}

void QORMultiDocumentCommand::ReturnValue(const QORPathElement* path) {
  if (GetAgent()) GetAgent()->value_ = QORPathElement_var::Take(path ? path->Clone() : nullptr);
}

HRESULT QOROtherDocumentAgent::BuildGraph() {
  auto* command = dynamic_cast<QORMultiDocumentCommand*>(QORCreateCommand(commandClass_, nullptr));
  if (!command) return E_FAIL;
  QORDialogState* waiting = GetInitialState("OtherDocument");
  waiting->AddDialogAgent(command);
  AddTransition(waiting, nullptr, IsOutputSetCondition(command));
  return S_OK;
}

void QOROtherDocumentAgent::InitializeAcquisition() {
  QORStateCommand::InitializeAcquisition();
  value_ = nullptr;
}

bool QOROtherDocumentAgent::Holds(const QORCommand& agent) {
  return dynamic_cast<const QOROtherDocumentAgent*>(&agent) || (agent.GetFather() && Holds(*agent.GetFather()));
}

QOR_CLASS(QORMultiDocumentCommand, QORStateCommand)
QOR_CLASS(QOROtherDocumentAgent, QORStateCommand)
