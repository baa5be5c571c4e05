#include "QORZEQCmdRefenceFrameCreation.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQReferenceFrameWind.h"
#include "component/Registration.h"
#include "services/SetAccess.h"
#include "services/UIResources.h"

QORZEQCmdRefenceFrameCreation::QORZEQCmdRefenceFrameCreation(unsigned char flag, QORCommandMode commandMode)
    : QORZEQCmdCreationBase(QORZEQModeAdvisor, commandMode, flag) {
  SetResourceIdentifier("QORZEQCmdRefenceFrameCreation");
  Set = QORSetInWork();
  CreatePanel();
}

QORZEQCmdRefenceFrameCreation::QORZEQCmdRefenceFrameCreation(QORIZEQReferenceFrame* frame, unsigned char flag,
                                                             QORCommandMode commandMode)
    : QORZEQCmdCreationBase(QORZEQModeEdition, commandMode, flag) {
  SetResourceIdentifier("QORZEQCmdRefenceFrameCreation");
  Annotation = frame;
  Set = Ask(Annotation, &QORIZEQ::GetSet);
  CreatePanel();
}

QORZEQCmdRefenceFrameCreation::~QORZEQCmdRefenceFrameCreation() { DeletePanel(); }

// The command before this one has ended by now, and what it was creating has gone with it.
HRESULT QORZEQCmdRefenceFrameCreation::BuildGraph() {
  if (Mode == QORZEQModeEdition && (!Annotation || Annotation->IsNull())) return E_FAIL;
  panel_->FillLists(Set);
  MainState = GetInitialState("InitialState");
  AddPanelAgent();
  return S_OK;
}

HRESULT QORZEQCmdRefenceFrameCreation::CreatePanel() {
  panel_ = new QORZEQReferenceFrameWind(QORIZEQReferenceFrame_var(Annotation));
  WatchPanel(*panel_);
  panel_->SetVisibility(QORDlgShow);
  return S_OK;
}

HRESULT QORZEQCmdRefenceFrameCreation::DeletePanel() {
  if (panel_) QORZEQHighlightOnly({});
  panel_ = nullptr;
  return S_OK;
}

void QORZEQCmdRefenceFrameCreation::OnPanelClosed(QORCommand*, QORNotification* notification, void*) {
  if (notification != panel_->GetDiaOKNotification()) return ClosePanel(true);
  if (FAILED(panel_->CheckLabels())) return panel_->ResetEditors();
  if (!ApplyLabels()) return QORZEQDisplayError::Display();
  ClosePanel(false);
}

bool QORZEQCmdRefenceFrameCreation::ApplyLabels() {
  if (!Annotation) Annotation = Ask(Set, &QORIZEQFactory::CreateReferenceFrame);
  return SUCCEEDED(QORZEQSetBoxes(Annotation, panel_->GetLabels()));
}

QOR_COMMAND(QORZEQCmdRefenceFrameCreation, QORZEQCmdCreationBase)
