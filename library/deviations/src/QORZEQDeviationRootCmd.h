#pragma once

#include "QORZEQDeviationAgents.h"
#include "QORZEQDeviationListDlg.h"
#include "dialog/Panel.h"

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

  const bool IsEdition;
  QORIZEQ_var Annotation;
  host::Panel<QORZEQDeviationListDlg> Dialog{*this, Action(&QORZEQDeviationRootCmd::ApplyDialog)};

private:
  void ApplyDialog();
};
