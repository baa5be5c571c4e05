#pragma once

#include "drafting/TextCommands.h"
#include "services/ContextServices.h"

// The list of an annotation's links; it highlights the chosen one in the 3D viewer.
class QORZEQTextQryLinkWnd : public QORDrwTextQryLinkDlg {
public:
  using QORDrwTextQryLinkDlg::QORDrwTextQryLinkDlg;

protected:
  void ShowObject(IUnknown* object) override;

private:
  const QORIZEQContextServices_var services_ = QORService<QORIZEQContextServices>();
};
