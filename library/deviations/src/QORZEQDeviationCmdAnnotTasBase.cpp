#include "QORZEQDeviationCmdAnnotTasBase.h"

#include "annotation/Datum.h"
#include "component/Errors.h"
#include "component/Registration.h"
#include "drafting/Text.h"
#include "services/LeaderServices.h"
#include "services/UIResources.h"

// A new deviation is kept only once it has its reference frame.
QORZEQDeviationCmdAnnotTasBase::QORZEQDeviationCmdAnnotTasBase(QORZEQCmdModeUtilisation mode)
    : QORZEQCmdCreationBase(mode) {
  ClosedWithoutOK = mode != QORZEQModeEdition;
}

QORZEQDeviationCmdAnnotTasBase::~QORZEQDeviationCmdAnnotTasBase() { QORZEQDeviationCmdAnnotTasBase::DeletePanel(); }

HRESULT QORZEQDeviationCmdAnnotTasBase::BuildGraph() {
  const HRESULT result = QORZEQCmdCreationBase::BuildGraph();
  if (Mode == QORZEQModeEdition) MainState->SetResourceID("EditState");
  SelectionAgent->SetOrderedTypeList({"QORIMfPoint", "QORIPQNPoint", "QORPoint"});
  frameAgent_ = new QORSelectPathAgent("AcquisitionRefFrame", "QORISpecObject");
  frameAgent_->SetFilter(Filter(&QORZEQDeviationCmdAnnotTasBase::AcceptsFrame));
  On(frameAgent_, MainState, MainState, &QORZEQDeviationCmdAnnotTasBase::TakeFrame);
  AddPanelAgent();
  return result;
}

bool QORZEQDeviationCmdAnnotTasBase::AcceptsFrame(QORPathElementAgent* agent) {
  return Annotation && Is<QORIZEQReferenceFrame>(agent->GetElementValue()) && FilterSameZEQSet(agent);
}

void QORZEQDeviationCmdAnnotTasBase::TakeFrame() {
  if (Panel && SUCCEEDED(Panel->SetPositioningSystem(frameAgent_->GetElementValue()))) ClosedWithoutOK = false;
}

int QORZEQDeviationCmdAnnotTasBase::Cancel(QORCommand* from, QORNotification* notification) {
  if (QORStateCancelNotification::TypeOf(notification) == QORStateCancelNotification::Aborted) ClosedWithoutOK = true;
  if (Panel && !ClosedWithoutOK) ApplyPanel();
  return QORZEQCmdCreationBase::Cancel(from, notification);
}

void QORZEQDeviationCmdAnnotTasBase::ApplyPanel() {
  ClosedWithoutOK = FAILED(Panel->Apply());
  if (ClosedWithoutOK) return QORZEQDisplayError::Display();
  const QORIZEQValidity_var validity = Annotation;
  if (int code = 0; validity && (FAILED(validity->GetValidity(nullptr, &code)) || code != QORZEQValid)) {
    const QORError invalid("Error.Deviation.Invalid", "QORZEQFeatures");
    QORZEQDisplayError::Display(&invalid);
  }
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

HRESULT QORZEQDeviationCmdAnnotTasBase::DeletePanel() {
  if (Panel) Panel->SetVisibility(QORDlgHide);
  Panel = nullptr;
  return S_OK;
}

QOR_CLASS(QORZEQDeviationCmdAnnotTasBase, QORZEQCmdCreationBase)
