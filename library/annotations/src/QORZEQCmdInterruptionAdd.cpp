#include "QORZEQCmdInterruptionAdd.h"

#include "QORZEQLeaderToolbox.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "drafting/Text.h"
#include "drafting/ToleranceFrame.h"
#include "services/WhereSeen.h"

QORZEQCmdInterruptionAdd::QORZEQCmdInterruptionAdd(QORIDrwLeader* leader, QORIZEQ* annotation, QORCommandMode mode)
    : QORStateCommand("QORZEQCmdInterruptionAdd", mode), leader_(leader), annotation_(annotation) {
  SetResourceIdentifier(GetName());
}

HRESULT QORZEQCmdInterruptionAdd::BuildGraph() {
  const std::optional<QORMathPlane> plane = GetAnnotationPlane();
  if (!leader_ || !plane) return E_FAIL;
  firstPoint_ = new QORIndicationAgent("IndicationFirstPoint");
  secondPoint_ = new QORIndicationAgent("IndicationSecondPoint");
  firstPoint_->SetMathPlane(*plane);
  secondPoint_->SetMathPlane(*plane);

  QORDialogState* first = GetInitialState("FirstSelState");
  QORDialogState* second = AddDialogState("SecondSelState");
  first->AddDialogAgent(firstPoint_);
  AddTransition(first, second, IsOutputSetCondition(firstPoint_), Noting());
  On(secondPoint_, second, nullptr, &QORZEQCmdInterruptionAdd::ActAddInterruption);
  return S_OK;
}

std::optional<QORMathPlane> QORZEQCmdInterruptionAdd::GetAnnotationPlane() const {
  QORIZEQDrawable_var drawable = annotation_;
  const QORPathElement* selected = GetEditor() ? GetEditor()->GetCSO()->PathAt(0) : nullptr;
  if (!drawable && selected) drawable = selected->Find<QORIZEQDrawable>();
  QORMathPlane plane;
  if (!drawable || FAILED(drawable->GetPlane(&plane))) return std::nullopt;
  return QORPlacementWhereSeen(drawable) * plane;
}

void QORZEQCmdInterruptionAdd::ActAddInterruption() {
  const QORBaseUnknown_var father = Ask(leader_, &QORIDrwLeader::GetFather);
  if (!Is<QORIDrwLeader>(father) && !Is<QORIDrwText>(father) && !Is<QORIDftWelding>(father) && !Is<QORIDftGDT>(father))
    return;
  leader_->AddInterruption(firstPoint_->GetValue(), secondPoint_->GetValue());
  leader_->Update();
  QORZEQLeaderToolbox::Refresh(annotation_);
}

QOR_CLASS(QORZEQCmdInterruptionAdd, QORStateCommand)
