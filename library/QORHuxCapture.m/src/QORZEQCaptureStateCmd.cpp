#include "QORZEQCaptureStateCmd.h"

#include "command/Editor.h"
#include "component/Registration.h"

HRESULT QORZEQCaptureStateCmd::BuildGraph() {
  if (!GetEditor()) return E_FAIL;
  AddTransition(GetInitialState("InitialState"), nullptr, nullptr,
                Action([this] { Apply(GetEditor()->GetActiveObject().GetLeaf()); }));
  return S_OK;
}

void QORZEQCaptureStateCmd::Apply(const QORIZEQCapture_var& capture) {
  if (!capture) return;
  Change(*capture);
  QORIZEQDisplayUpdate_var(capture)->Refresh(1);
}

QOR_CLASS(QORZEQCaptureStateCmd, QORStateCommand)
