#include "QORZEQDeviationTabPageDefinition.h"

#include "QORZEQDeviationMultiListForPoint.h"
#include "QORZEQEditorUIToolbox.h"
#include "component/Registration.h"
#include "services/CreationSequence.h"

QORZEQDeviationTabPageDefinition::QORZEQDeviationTabPageDefinition(QORDlgTabContainer* container, const char* name,
                                                                   QORIZEQ* annotation, int commandMode, Kind kind)
    : QORDlgTabPage(container, name),
      annotation_(annotation),
      isEdition_(commandMode == QORZEQModeEdition),
      keepsFrame_(isEdition_ && Ask(annotation, &QORIZEQPositioningSystem::GetPositioningSystem)),
      kind_(kind) {
  if (!annotation) return;
  QORZEQDeviationTabPageDefinition::Build();
  if (kind == OnePoint) Fill();
}

void QORZEQDeviationTabPageDefinition::Build() {
  constexpr int DirectionDecimals = 3;
  auto* properties = QORZEQAddRow(this, new QORDlgFrame(this, "FramePty"));
  name_ = QORZEQAddField(properties, "ZEQName", isEdition_ ? QORDlgEdtReadOnly : 0);
  positioningSystem_ = QORZEQAddField(properties, "PosSys", QORDlgEdtReadOnly);
  if (kind_ == OnePoint) point_ = QORZEQAddField(properties, "Point", QORDlgEdtReadOnly);
  if (kind_ == StartAndEnd)
    for (const char* end : {"Start", "End"}) QORZEQAddField(properties, end, QORDlgEdtReadOnly);
  (new QORDlgLabel(this, "Label1"))->SetVisibility(QORDlgHide);

  auto* lower = QORZEQAddRow(this, new QORDlgFrame(this, kind_ == ListOfPoints ? "FrameMultiList" : "FrameNormal"));
  if (kind_ == ListOfPoints)
    lower->Attach4Sides(new QORZEQDeviationMultiListForPoint(lower, "MultiListData"));
  else
    direction_.Build(lower, DirectionDecimals);
}

void QORZEQDeviationTabPageDefinition::Fill() {
  name_->SetText(QORZEQAliasOf(annotation_));
  ShowPositioningSystem(nullptr);
  ShowPointName();

  const QORIXOVAnnotationTas_var directed = annotation_;
  QORMathVector direction;
  if (!directed) return;
  if (!isEdition_ && SUCCEEDED(QORZEQEditorUIToolbox().GetDeviationDirection(annotation_, 0, direction)))
    directed->SetDirection(direction);
  directed->GetDirection(&direction);
  direction_.Show(direction);
}

HRESULT QORZEQDeviationTabPageDefinition::ShowPositioningSystem(QORBaseUnknown* frame) {
  const QORIZEQPositioningSystem_var positioned = annotation_;
  if (!positioned) return E_FAIL;
  const HRESULT set = keepsFrame_ ? S_OK : positioned->SetPositioningSystem(QORISpecObject_var(frame));
  const QORISpecObject_var system = Ask(positioned, &QORIZEQPositioningSystem::GetPositioningSystem);
  positioningSystem_->SetText(QORZEQAliasOf(system));
  return system ? set : E_FAIL;
}

void QORZEQDeviationTabPageDefinition::ShowPointName() {
  if (point_) point_->SetText(QORZEQAliasOrDeleted(QORZEQPointOf(annotation_, 0)));
}

HRESULT QORZEQDeviationTabPageDefinition::Apply() {
  const QORIAlias_var named = annotation_;
  if (!named) return E_FAIL;
  named->SetAlias(QORZEQNameTyped(*name_, named));
  if (kind_ == ListOfPoints) return S_OK;
  const QORIXOVAnnotationTas_var directed = annotation_;
  return directed ? directed->SetDirection(direction_.Typed()) : E_FAIL;
}

QOR_CLASS(QORZEQDeviationTabPageDefinition, QORDlgTabPage)
