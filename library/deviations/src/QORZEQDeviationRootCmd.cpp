#include "QORZEQDeviationRootCmd.h"

#include "component/Registration.h"
#include "services/UIResources.h"

QORZEQDeviationRootCmd::QORZEQDeviationRootCmd(const char* name, QORBaseUnknown* annotation)
    : QORStateCommand(name), IsEdition(annotation), Annotation(annotation) {}

HRESULT QORZEQDeviationRootCmd::BuildGraph() {
  panelAgent_ = new QORDialogAgent("AgentPanel");
  // Double-clicked while it was being created, it has gone with the command that this one broke off.
  if (!IsEdition || !Annotation || Annotation->IsNull()) return S_OK;
  WithPanel(GetInitialState("StateEdit"));
  return ShowPanel();
}

QORDialogState* QORZEQDeviationRootCmd::WithPanel(QORDialogState* state) {
  state->AddDialogAgent(panelAgent_);
  AddTransition(state, nullptr, IsOutputSetCondition(panelAgent_));
  return state;
}

HRESULT QORZEQDeviationRootCmd::ShowPanel() {
  if (!Annotation) return E_FAIL;
  Dialog = CreateDialog(IsEdition ? QORZEQDeviationRootDlg::Edition : QORZEQDeviationRootDlg::Creation);
  Dialog->SetFather(this);
  for (QORNotification* closing : Dialog->GetClosingNotifications())
    AddAnalyseNotificationCB(Dialog, closing, &QORZEQDeviationRootCmd::OnPanelNotification);
  Dialog->SetVisibility(QORDlgShow);
  return S_OK;
}

void QORZEQDeviationRootCmd::OnPanelNotification(QORCommand*, QORNotification* notification, void*) {
  isKept_ = notification && notification->IsAKindOf("QORDlgDiaOKNotification") && ApplyDialog();
  panelAgent_->Accept();
}

bool QORZEQDeviationRootCmd::ApplyDialog() {
  if (SUCCEEDED(Dialog->Apply())) return true;
  QORZEQDisplayError::Display();
  return false;
}

// Only a dialog that was applied whole leaves anything behind.
int QORZEQDeviationRootCmd::Cancel(QORCommand* from, QORNotification* notification) {
  if (!isKept_) ExecuteUndoAtEnd();
  return QORStateCommand::Cancel(from, notification);
}

QOR_CLASS(QORZEQDeviationRootCmd, QORStateCommand)
