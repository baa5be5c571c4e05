/*
 * Ties each way of closing the dialog to the end of the command, and lets one flag decide whether
 * what was made stays. RunWith wires the buttons, and Cancel reads the flag.
 */
#include "QORZEQNamingCmd.h"

#include "component/Registration.h"

void QORZEQNamingCmd::RunWith(QORDlgDialog& dialog) {
  dialog.SetFather(this);
  dialog.SetVisibility(QORDlgShow);
  QORDialogState* state = GetInitialState("InitialState");
  const auto endOn = [&](const char* name, QORNotification* awaited, QORDiaAction action) {
    auto* agent = new QORDialogAgent(name);
    agent->AcceptOnNotify(&dialog, awaited);
    state->AddDialogAgent(agent);
    AddTransition(state, nullptr, IsOutputSetCondition(agent), std::move(action));
  };
  endOn("CancelAgent", dialog.GetDiaCANCELNotification(), nullptr);
  // Only OK can set the flag. If Confirm answers false, the command still ends and its work is
  // undone.
  endOn("OkAgent", dialog.GetDiaOKNotification(), Action([this] { confirmed_ = Confirm(); }));
  endOn("CloseAgent", dialog.GetWindCloseNotification(), nullptr);
}

int QORZEQNamingCmd::Cancel(QORCommand*, QORNotification*) {
  if (!confirmed_) ExecuteUndoAtEnd();
  return 0;
}

QOR_CLASS(QORZEQNamingCmd, QORStateCommand)
