/*
 * Opens the dialog of a command and undoes the command's work if it isn't completed. An edition
 * shows its dialog while the graph is built; a creation has no annotation then, so ShowPanel has
 * to be called once there is one.
 */
#include "QORZEQDeviationRootCmd.h"

#include "component/Registration.h"
#include "services/UIResources.h"

QORZEQDeviationRootCmd::QORZEQDeviationRootCmd(const char* name, QORBaseUnknown* annotation)
    : QORStateCommand(name), IsEdition(annotation), Annotation(annotation) {}

HRESULT QORZEQDeviationRootCmd::BuildGraph() {
  if (!IsEdition || !Annotation) return S_OK;
  Dialog.EndsCommandIn({GetInitialState("StateEdit")});
  return ShowPanel();
}

HRESULT QORZEQDeviationRootCmd::ShowPanel() {
  if (!Annotation) return E_FAIL;
  Dialog = CreateDialog(IsEdition ? QORZEQDeviationRootDlg::Edition : QORZEQDeviationRootDlg::Creation);
  Dialog->SetVisibility(QORDlgShow);
  return S_OK;
}

// Only a dialog that was applied whole leaves anything behind.
void QORZEQDeviationRootCmd::ApplyDialog() {
  if (SUCCEEDED(Dialog->Apply())) return;
  QORZEQDisplayError::Display();
  ExecuteUndoAtEnd();
}

int QORZEQDeviationRootCmd::Cancel(QORCommand* from, QORNotification* notification) {
  // A confirmed dialog has already been through ApplyDialog, so its changes are kept here.
  if (!Dialog.IsConfirmed()) ExecuteUndoAtEnd();
  return QORStateCommand::Cancel(from, notification);
}

QOR_CLASS(QORZEQDeviationRootCmd, QORStateCommand)
