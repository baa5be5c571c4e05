#include "QORZEQDeviationSaveAsDefaultCB.h"

#include "component/Registration.h"

QORZEQDeviationSaveAsDefaultCB::QORZEQDeviationSaveAsDefaultCB(QORDialog* parent, const char* name, int style)
    : QORDlgCheckButton(parent, name, style) {
  QORUnicodeString title = "Set parameters as default";
  GetResourceValueFromKey("CBSetAsDefault.Title", title);
  SetTitle(title);
  SetSensitivity(QORDlgDisable);
}

QOR_CLASS(QORZEQDeviationSaveAsDefaultCB, QORDlgCheckButton)
