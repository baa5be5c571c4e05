/*
 * Runs the creation or edition of a deviation on top of the general creation sequence. The graph
 * loops on its main state, where a reference frame and, in an edition, a substitute for a lost
 * point can be picked while the dialog stays open. The end of the command decides the outcome: the
 * dialog is applied, or the command's changes are undone.
 */
#include "QORZEQDeviationCmdAnnotTasBase.h"

#include "annotation/Datum.h"
#include "component/Errors.h"
#include "component/Registration.h"
#include "drafting/Text.h"
#include "services/LeaderServices.h"
#include "services/UIResources.h"

HRESULT QORZEQDeviationCmdAnnotTasBase::BuildGraph() {
  // The base class goes first, since the lines below work on its selection agent and main state.
  const HRESULT result = QORZEQCmdCreationSequence::BuildGraph();
  if (Mode == QORZEQModeEdition) BeginEdition();
  SelectionAgent->SetOrderedTypeList({"QORIMfPoint", "QORIPQNPoint", "QORPoint"});
  frameAgent_ = new QORSelectPathAgent("AcquisitionRefFrame", "QORISpecObject");
  frameAgent_->SetFilter(Filter(&QORZEQDeviationCmdAnnotTasBase::AcceptsFrame));
  On(frameAgent_, MainState, MainState, &QORZEQDeviationCmdAnnotTasBase::TakeFrame);
  return result;
}

void QORZEQDeviationCmdAnnotTasBase::BeginEdition() {
  lostPointAgent_ = QORZEQLostPointAgent::For(Annotation);
  const bool hasFrame = Ask(Annotation, &QORIZEQPositioningSystem::GetPositioningSystem);
  // The prompt for something lost also appears when only the reference frame is missing, though no
  // point can then be picked.
  MainState->SetResourceID(lostPointAgent_ || !hasFrame ? "LostState" : "EditState");
  if (!lostPointAgent_) return;
  On(lostPointAgent_, MainState, MainState, [this] {
    lostPointAgent_->ReplacePoint();
    // The dialog still shows the name for the lost point until it is told to read it again.
    Dialog->ShowPointName();
  });
}

bool QORZEQDeviationCmdAnnotTasBase::AcceptsFrame(QORPathElementAgent* agent) {
  // Before there is an annotation no frame is accepted, as there is no set yet to which it could
  // be compared.
  return Annotation && Is<QORIZEQReferenceFrame>(agent->GetElementValue()) && FilterSameZEQSet(agent);
}

void QORZEQDeviationCmdAnnotTasBase::TakeFrame() {
  // A frame that the dialog refuses doesn't count, so closing the window afterwards still discards
  // a new deviation.
  if (Dialog && SUCCEEDED(Dialog->SetPositioningSystem(frameAgent_->GetElementValue()))) hasTakenFrame_ = true;
}

int QORZEQDeviationCmdAnnotTasBase::Cancel(QORCommand* from, QORNotification* notification) {
  // The order matters: the dialog is applied only when the command is to be kept. An abandoned
  // command is undone without writing the fields, and a failed application is undone as well.
  if (!IsKept(notification) || !ApplyDialog()) ExecuteUndoAtEnd();
  return QORZEQCmdCreationSequence::Cancel(from, notification);
}

// When its window goes, a new deviation is kept only if it has its reference frame.
bool QORZEQDeviationCmdAnnotTasBase::IsKept(QORNotification* end) const {
  const auto type = QORStateCancelNotification::TypeOf(end);
  if (type == QORStateCancelNotification::EditorClosed) return Mode == QORZEQModeEdition || hasTakenFrame_;
  // Completion counts only with a confirmed panel, and other kinds of end give false.
  return type == QORStateCancelNotification::Completed && Panel.IsConfirmed();
}

bool QORZEQDeviationCmdAnnotTasBase::ApplyDialog() {
  // Without a dialog there is nothing to write, which isn't a failure and causes no undo.
  if (!Dialog) return true;
  if (FAILED(Dialog->Apply())) {
    QORZEQDisplayError::Display();
    return false;
  }
  const QORIZEQValidity_var validity = Annotation;
  // An invalid deviation is reported but kept: the result stays true, so the caller doesn't undo
  // it.
  if (int code = 0; validity && (FAILED(validity->GetValidity(nullptr, &code)) || code != QORZEQValid)) {
    const QORError invalid("Error.Deviation.Invalid", "QORZEQFeatures");
    QORZEQDisplayError::Display(&invalid);
  }
  return true;
}

HRESULT QORZEQDeviationCmdAnnotTasBase::GetStyleType(QORListValQORUnicodeString& names) {
  names.Append("DeviationFeature");
  return S_OK;
}

// Both take effect only where a kind has a drawing.
HRESULT QORZEQDeviationCmdAnnotTasBase::OverloadToolbar() {
  constexpr int SymbolOfStyle = -1, AnchorKindOfSymbols = 5;
  if (Annotation && LeaderService && AnchorPoint) LeaderService->CreateLeader(Annotation, *AnchorPoint, SymbolOfStyle);
  if (const QORIDrwTextProperties_var look = Annotation) look->SetAnchorKind(AnchorKindOfSymbols);
  return S_OK;
}

QOR_CLASS(QORZEQDeviationCmdAnnotTasBase, QORZEQCmdCreationSequence)
