/*
 * Takes the selected objects in one state, asks the subclass's GetRelated about the leaf of each,
 * and adds the answers to the editor's selection. Related objects for which no path can be formed
 * from the selected one are left out.
 */
#include "QORZEQExtendSelectionCmd.h"

#include "command/Editor.h"
#include "component/Registration.h"

QORZEQExtendSelectionCmd::QORZEQExtendSelectionCmd(const char* agentName, const char* elementType)
    : QORStateCommand("ActivateView"), agent_(new QORPathElementAgent(agentName, elementType, QORAgentList)) {}

HRESULT QORZEQExtendSelectionCmd::BuildGraph() {
  AddCSOClient(agent_);
  QORDialogState* state = GetInitialState("pSelectState");
  On(agent_, state, nullptr, &QORZEQExtendSelectionCmd::SelectRelated);
  return S_OK;
}

void QORZEQExtendSelectionCmd::SelectRelated() {
  if (!GetEditor()) return;
  QORCSO& selection = *GetEditor()->GetCSO();
  for (const QORPathElement_var& selected : agent_->GetListOfValues()->Paths())
    for (QORBaseUnknown* related : GetRelated(selected->GetLeaf()))
      if (const QORPathElement_var path = QORPathOf(related, selected)) selection.AddElement(path, 0);
  // Sent once after the loop, when the selection is complete.
  selection.DispatchChange();
}

QOR_CLASS(QORZEQExtendSelectionCmd, QORStateCommand)
