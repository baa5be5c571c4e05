#pragma once

#include "command/StateCommand.h"
#include "dialog/Windows.h"

namespace host {

// Shows the dialog as the command's. In that state, each way of closing it ends the command.
inline void EndWithPanel(QORStateCommand& command, QORDialogState* state, QORDlgDialog& panel,
                         QORDiaAction onOK = nullptr) {
  auto* closed = new QORDialogAgent("AgentPanel");
  for (QORNotification* closing : panel.GetClosingNotifications()) closed->AcceptOnNotify(&panel, closing);
  state->AddDialogAgent(closed);
  command.AddTransition(state, nullptr, command.IsOutputSetCondition(closed), command.Action([=, &panel] {
    return !onOK.run || closed->GetNotification() != panel.GetDiaOKNotification() || onOK.run();
  }));
  panel.SetFather(&command);
  panel.SetVisibility(QORDlgShow);
}

}  // namespace host
