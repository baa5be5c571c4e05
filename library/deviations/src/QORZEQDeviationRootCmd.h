#pragma once

#include "QORZEQDeviationListDlg.h"
#include "command/StateCommand.h"

// The dialog of a command that collects picks for it, and how that command ends.
class QORZEQDeviationRootCmd : public QORStateCommand {
public:
  HRESULT BuildGraph() override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

protected:
  using DialogMode = QORZEQDeviationRootDlg::Mode;
  // With an annotation it is an edition.
  QORZEQDeviationRootCmd(const char* name, QORBaseUnknown* annotation);

  virtual QORZEQDeviationListDlg* CreateDialog(DialogMode mode) = 0;
  // A new dialog on `Annotation`, in place of the one before.
  HRESULT ShowPanel();
  // Lets the dialog end the command in that state.
  QORDialogState* WithPanel(QORDialogState* state);

  const bool IsEdition;
  QORIZEQ_var Annotation;
  QOROwned<QORZEQDeviationListDlg> Dialog;

private:
  void OnPanelNotification(QORCommand* dialog, QORNotification* notification, void* data);
  bool ApplyDialog();

  QOROwned<QORDialogAgent> panelAgent_;
  bool isKept_ = false;
};
