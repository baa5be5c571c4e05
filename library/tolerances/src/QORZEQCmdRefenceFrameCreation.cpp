/*
 * Runs the dialog for the boxes of a reference frame. The constructor settles the frame and its
 * set and shows the panel, BuildGraph fills the lists from that set, and ConfirmPanel has the
 * labels checked before ApplyLabels stores them. A new frame is created only in ApplyLabels, not
 * when the dialog opens.
 */
#include "QORZEQCmdRefenceFrameCreation.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQMessageBoxes.h"
#include "QORZEQReferenceFrameWind.h"
#include "component/Registration.h"
#include "services/SetAccess.h"
#include "services/UIResources.h"

QORZEQCmdRefenceFrameCreation::QORZEQCmdRefenceFrameCreation(QORIZEQReferenceFrame* frame) {
  SetResourceIdentifier("QORZEQCmdRefenceFrameCreation");
  Annotation = frame;
  Set = frame ? QORIXOVSet_var(Ask(Annotation, &QORIZEQ::GetSet)) : QORSetInWork();
  panel_ = new QORZEQReferenceFrameWind(QORIZEQReferenceFrame_var(Annotation));
  Panel = panel_;
  panel_->SetVisibility(QORDlgShow);
}

QORZEQCmdRefenceFrameCreation::~QORZEQCmdRefenceFrameCreation() { QORZEQHighlightOnly({}); }

// The command before this one has ended by now, and what it was creating has gone with it.
HRESULT QORZEQCmdRefenceFrameCreation::BuildGraph() {
  if (Annotation && Annotation->IsNull()) return E_FAIL;
  panel_->FillLists(Set);
  MainState = GetInitialState("InitialState");
  Panel.EndsCommandIn({MainState});
  return S_OK;
}

bool QORZEQCmdRefenceFrameCreation::ConfirmPanel() {
  if (FAILED(panel_->CheckLabels())) {
    // Rejected labels give way to the boxes that the annotation has at present.
    panel_->ShowLabels(QORZEQBoxesOf(Annotation));
    return false;
  }
  if (!ApplyLabels()) {
    QORZEQDisplayError::Display();
    return false;
  }
  return true;
}

bool QORZEQCmdRefenceFrameCreation::ApplyLabels() {
  // When storing the boxes fails, Annotation keeps the created frame, so another confirmation uses
  // it again.
  if (!Annotation) Annotation = Ask(Set, &QORIZEQFactory::CreateReferenceFrame);
  return SUCCEEDED(QORZEQSetBoxes(Annotation, panel_->GetLabels()));
}

QOR_COMMAND(QORZEQCmdRefenceFrameCreation, QORZEQCmdCreationBase)
