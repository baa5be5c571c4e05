/*
 * Destroys the dialog with a delay after applying it, so that it still exists while the current
 * call returns.
 */
#include "QORZEQDeviationRootDlg.h"

#include "command/Application.h"
#include "component/Registration.h"

QORZEQDeviationRootDlg::QORZEQDeviationRootDlg(const char* name, Mode mode)
    : QORFrmDialog(QORMainWindow(), name, QORDlgWndOKCancel), mode_(mode) {}

void QORZEQDeviationRootDlg::ApplyAndClose() {
  Apply();
  RequestDelayedDestruction();
}

QOR_CLASS(QORZEQDeviationRootDlg, QORDlgDialog)
