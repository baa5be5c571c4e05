/*
 * Binds the shared deviation command to a deviation of one point: it supplies the annotation to
 * create and the dialog to show.
 */
#include "QORZEQDeviationCmd.h"

#include "annotation/Deviations.h"
#include "annotation/Set.h"
#include "component/Registration.h"

QORZEQDeviationCmd::QORZEQDeviationCmd(QORIZEQ* annotation) : QORZEQDeviationCmdAnnotTasBase(QORZEQModeEdition) {
  if (!annotation) return;
  // Must precede the panel, whose dialog is built around this annotation and stays without pages
  // when there is none.
  Annotation = annotation;
  QORZEQDeviationCmd::CreatePanel();
}

// Detaching passes the reference on to the caller.
QORIZEQ* QORZEQDeviationCmd::CreateZEQ(QORIZEQFactory* factory) {
  return Ask(factory, &QORITasAnnotFactory::CreateDeviation).Detach();
}

HRESULT QORZEQDeviationCmd::CreatePanel() {
  using Wnd = QORZEQDeviationDlgAnnotTasBase;
  Dialog =
      new Wnd(Wnd::Definition | Wnd::StatLaw | Wnd::Analysis | Wnd::OnePoint, Mode, "QORZEQDlgDeviation", Annotation);
  Panel = Dialog;
  Dialog->Build();
  Dialog->SetVisibility(QORDlgShow);
  return S_OK;
}

QOR_COMMAND(QORZEQDeviationCmd, QORZEQDeviationCmdAnnotTasBase)
