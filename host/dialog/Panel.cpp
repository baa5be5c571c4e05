/*
 * Hold routes all closing notifications of a dialog to Close, which records the outcome and fires
 * one agent. EndsCommandIn hangs the command's end on that agent.
 */
#include "dialog/Panel.h"

namespace host {

AnyPanel::AnyPanel(QORStateCommand& command, QORDiaAction confirm) : command_(command), confirm_(std::move(confirm)) {}

void AnyPanel::EndsCommandIn(std::initializer_list<QORDialogState*> states) {
  for (QORDialogState* state : states) command_.On(closed_, state, nullptr);
}

void AnyPanel::Close(bool withOK) {
  // Set before the agent is accepted, so that whatever this triggers can already read the outcome.
  end_ = withOK ? Confirmed : Refused;
  closed_->Accept();
}

void AnyPanel::Hold(QORDlgDialog* dialog) {
  dialog_ = dialog;
  if (!dialog) return;
  // Reset only for a new dialog; assigning null keeps the last outcome readable.
  end_ = None;
  dialog->SetFather(&command_);
  for (QORNotification* closing : dialog->GetClosingNotifications())
    command_.AddAnalyseNotificationCB(dialog, closing,
                                      [this, isOK = closing == dialog->GetDiaOKNotification()](auto...) {
                                        // Only OK asks confirm_, and a missing confirm_ counts as
                                        // consent.
                                        if (!isOK || !confirm_.run || confirm_.run()) Close(isOK);
                                      });
}

}  // namespace host
