#include "QORZEQDeviationCmd.h"

#include "annotation/Deviations.h"
#include "annotation/Set.h"
#include "component/Registration.h"

QORZEQDeviationCmd::QORZEQDeviationCmd(QORIZEQ* annotation) : QORZEQDeviationCmdAnnotTasBase(QORZEQModeEdition) {
  if (!annotation) return;
  Annotation = annotation;
  InsertTTRSInHSOForEditContext();
  QORZEQDeviationCmd::CreatePanel();
}

QORIZEQ* QORZEQDeviationCmd::CreateZEQ(QORIZEQFactory* factory) {
  return Ask(factory, &QORITasAnnotFactory::CreateDeviation).Detach();
}

HRESULT QORZEQDeviationCmd::CreatePanel() {
  using Dialog = QORZEQDeviationDlgAnnotTasBase;
  Panel = new Dialog(Dialog::Definition | Dialog::StatLaw | Dialog::Analysis | Dialog::OnePoint, Mode,
                     "QORZEQDlgDeviation", Annotation);
  Panel->Build();
  WatchPanel(*Panel);
  Panel->SetVisibility(QORDlgShow);
  return S_OK;
}

QOR_COMMAND(QORZEQDeviationCmd, QORZEQDeviationCmdAnnotTasBase)
