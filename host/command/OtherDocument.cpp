/*
 * Runs a command made by class name beside an agent and turns the path that it hands back into the
 * agent's value. BuildGraph puts that command into the agent's single state, the command reaches
 * its father through ReturnValue, and its being valued ends the agent. Each time a window is
 * shown, the agents listening below such an agent are offered the current editor's selection.
 */
#include "command/OtherDocument.h"

#include "command/Application.h"
#include "command/Engine.h"
#include "command/Graph.h"
#include "component/Registration.h"

namespace {

void OfferSelectionInFront() {
  for (QORDialogAgent* agent : host::TheEngine().ListeningAgents())
    if (host::Graph* graph = host::Graph::Of(agent->GetFather()); graph && QOROtherDocumentAgent::Holds(*agent))
      graph->OfferSelection(*agent, *QORFrmEditor::GetCurrentEditor()->GetCSO());
}

}  // namespace

QOROtherDocumentAgent* QORMultiDocumentCommand::GetAgent() const {
  return dynamic_cast<QOROtherDocumentAgent*>(GetFather());
}

void QORMultiDocumentCommand::ReturnValue(const QORPathElement* path) {
  // The clone outlives the caller's path, and Take adopts its reference. A null path clears the
  // value.
  if (GetAgent()) GetAgent()->value_ = QORPathElement_var::Take(path ? path->Clone() : nullptr);
}

HRESULT QOROtherDocumentAgent::BuildGraph() {
  auto* command = dynamic_cast<QORMultiDocumentCommand*>(QORCreateCommand(commandClass_, nullptr));
  if (!command) return E_FAIL;
  QORDialogState* waiting = GetInitialState("OtherDocument");
  waiting->AddDialogAgent(command);
  AddTransition(waiting, nullptr, IsOutputSetCondition(command));
  AddCallback(QORFrmLayout::GetCurrentLayout(), QORFrmLayout::WindowShown,
              [](auto...) { host::TheEngine().Act(OfferSelectionInFront); });
  return S_OK;
}

void QOROtherDocumentAgent::InitializeAcquisition() {
  QORStateCommand::InitializeAcquisition();
  // A restarted agent must not show the path of its last run.
  value_ = nullptr;
}

// Climbs the fathers, so an agent nested at whatever depth below counts as well as the agent
// itself.
bool QOROtherDocumentAgent::Holds(const QORCommand& agent) {
  return dynamic_cast<const QOROtherDocumentAgent*>(&agent) || (agent.GetFather() && Holds(*agent.GetFather()));
}

QOR_CLASS(QORMultiDocumentCommand, QORStateCommand)
QOR_CLASS(QOROtherDocumentAgent, QORStateCommand)
