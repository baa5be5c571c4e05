#include "QORZEQCmdAddLeader.h"

#include "QORZEQEnhancedLeader.h"
#include "annotation/Capture.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "services/TTRSAgent.h"
#include "services/WhereSeen.h"
#include "visual/Viewer.h"

HRESULT QORZEQCmdAddLeader::BuildGraph() {
  BuildPickStates("InitialStateForAddLeader", "SecondStateForAddLeader", QORZEQLeaderToolbox::ForLeader,
                  Action(&QORZEQCmdAddLeader::ActAddLeader));
  SelectionAgent->AddElementType(QORIXOVCapture::InterfaceName);
  SelectionAgent->SetFilter(Filter(&QORZEQCmdAddLeader::FilterAnnotation));
  return S_OK;
}

HRESULT QORZEQCmdAddLeader::SetRepeatMode() {
  repeated_ = true;
  return S_OK;
}

void QORZEQCmdAddLeader::BuildLinkStates(QORDiaAction action) {
  BuildPickStates("InitialStateForAddPosLink", "SecondStateForAddPosLink", QORZEQLeaderToolbox::ForLink,
                  std::move(action));
  SelectionAgent->SetFilter(Filter(&QORZEQCmdAddLeader::FilterModifiable));
}

// First the annotation, then its target. A click on nothing ends the command too.
void QORZEQCmdAddLeader::BuildPickStates(const char* annotationState, const char* targetState,
                                         QORZEQLeaderToolbox::Use use, QORDiaAction action) {
  use_ = use;
  SelectionAgent = new QORPathElementAgent("ZEQSelectionAgent", QORIZEQ::InterfaceName);
  AddCSOClient(SelectionAgent);
  QORListOfQORString types{QORIDrwMarkupable::InterfaceName};
  QORZEQTTRSAgent::ObtainOrderedTypeList(types);
  SecondAgent = new QORPathElementAgent("ExtremityAgent", types);
  SecondAgent->SetFilter(Filter(&QORZEQCmdAddLeader::FilterExtremity));

  QORDialogState* initial = GetInitialState(annotationState);
  initial->AddDialogAgent(SelectionAgent);
  MainState = AddDialogState(targetState);
  MainState->AddDialogAgent(SecondAgent);
  MainState->AddDialogAgent(new QORZEQDesignModeAgent);
  positionAgent_ = new QORIndicationAgent("PositionAgent");
  On(positionAgent_, MainState, nullptr,
     [this] { return use_ == QORZEQLeaderToolbox::ForLink || ActEmptySpaceClick(); });
  AddTransition(initial, MainState, IsOutputSetCondition(SelectionAgent),
                Noting(&QORZEQCmdAddLeader::ActAnnotationSelected));
  AddTransition(MainState, nullptr, IsOutputSetCondition(SecondAgent), std::move(action));
}

bool QORZEQCmdAddLeader::FilterAnnotation(QORPathElementAgent* agent) {
  return FilterUIActiveObject(agent) && FilterModifiable(agent) && !FilterDefAnnotAuto(agent) &&
         QORZEQLeaderToolbox::TakesLeaders(agent->GetElementValue());
}

bool QORZEQCmdAddLeader::FilterExtremity(QORPathElementAgent* agent) {
  Target = FilterUIActiveObject(agent) ? QORZEQLeaderToolbox::FindTarget(Current, *agent->GetValue(), use_) : nullptr;
  if (QORViewer* viewer = QORViewer::GetSelectedViewer())
    viewer->SetCursor(Target ? QORViewer::UsualCursor : QORViewer::RefusingCursor);
  return Target;
}

// The leader of a capture ends at the origin of its plane. A capture that stays selected gets one, not one each round.
void QORZEQCmdAddLeader::ActAnnotationSelected() {
  const QORPathElement& path = *SelectionAgent->GetValue();
  const QORIZEQDrawable_var former = std::exchange(Current, path.Find<QORIZEQDrawable>());
  QORNoteWhereSeen(*this, path);
  if (QORMathPlane plane; Current && SUCCEEDED(Current->GetPlane(&plane)))
    positionAgent_->SetMathPlane(QORPlacementWhereSeen(Current) * plane);
  if (Is<QORIXOVCapture>(Current) && Current != former) positionAgent_->SetValue({});
}

bool QORZEQCmdAddLeader::ActAddLeader() {
  const QORPathElement& picked = *SecondAgent->GetValue();
  const auto point = QORZEQLeaderToolbox::ComputeEndPoint(Current, picked, Target);
  QORZEQEnhancedLeader enhanced(Current, "QORZEQCmdAddLeader", QORZEQEnhancedLeader::AsFound);
  const auto end = point ? enhanced.Reach(*point, picked) : std::nullopt;
  if (!end || !QORZEQLeaderToolbox::LinkLeader(Current, QORZEQLeaderToolbox::CreateLeader(Current, *end), Target)) {
    ExecuteUndoAtEnd();
    return false;
  }
  QORZEQLeaderToolbox::TakeDepthOf(Current, Target);
  FinishLeader();
  return true;
}

bool QORZEQCmdAddLeader::ActEmptySpaceClick() {
  if (!QORZEQLeaderToolbox::CreateLeader(Current, positionAgent_->GetValue())) return false;
  FinishLeader();
  return true;
}

bool QORZEQCmdAddLeader::LinkToTarget(QORIZEQLinkServices::Sort sort, int anchor) {
  const QORIZEQTTRSTarget_var surface = Target;
  const QORIDrwMarkupable_var master = surface ? nullptr : Target;
  if (!LinkService ||
      FAILED(LinkService->LinkElement(QORIZEQ_var(Current),
                                      {.anchor = anchor, .master = master, .surface = surface, .sort = sort})))
    return false;
  QORZEQLeaderToolbox::TakeDepthOf(Current, Target);
  QORZEQLeaderToolbox::Refresh(Current);
  return true;
}

// The next round takes its annotation from the selection.
void QORZEQCmdAddLeader::FinishLeader() {
  QORZEQLeaderToolbox::Refresh(Current);
  if (repeated_ && Is<QORIZEQ>(Current) && GetEditor()->GetCSO()->GetSize() == 0)
    GetEditor()->GetCSO()->AddElement(SelectionAgent->GetValue());
}

QOR_COMMAND(QORZEQCmdAddLeader, QORZEQCmdCreationBase, QORIRepeatableCommand)
