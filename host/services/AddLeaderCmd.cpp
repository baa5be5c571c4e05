/*
 * Builds the dialog of a command that adds leaders in a loop between two states, one asking for an
 * annotation and one for targets or indicated points. The derived class supplies the agents and
 * the steps, and the transitions tie them together with their undo.
 */
#include "services/AddLeaderCmd.h"

#include <algorithm>

#include "component/Registration.h"
#include "drafting/DraftingStore.h"
#include "drafting/LeaderStore.h"

HRESULT QORDbcAddLeaderCmd::BuildGraph() {
  using Self = QORDbcAddLeaderCmd;
  // Both must have set their agents before the filters below use them.
  CreateReferenceAgents();
  CreateAssociationAgent();
  for (QORPathElementAgentForXOV* agent : {ReferenceAgent.Get(), CaptureAgent.Get()})
    agent->SetFilter(Filter([this, agent](QORDialogAgent*) { return CanGetLeaders(agent->GetValue()); }));
  TargetAgent->SetFilter(Filter([this](QORDialogAgent*) { return CheckTarget(); }));
  IndicationAgent = new QORDbcIndicationAgent("IndicationAgent");

  // HandleLeader decides which state comes first, so it must be set before the graph is built.
  QORDialogState* reference = HandleLeader ? AddDialogState("ReferenceState") : GetInitialState("ReferenceState");
  reference->AddDialogAgent(ReferenceAgent);
  reference->AddDialogAgent(CaptureAgent);
  QORDialogState* target = HandleLeader ? GetInitialState("TargetState") : AddDialogState("TargetState");
  target->AddDialogAgent(TargetAgent);
  target->AddDialogAgent(IndicationAgent);
  target->AddDialogAgent(ReferenceAgent);
  target->AddEnteringAction(Action(&Self::InitIndication));
  if (!HandleLeader) {
    AddCSOClient(ReferenceAgent);
    AddCSOClient(CaptureAgent);
  }

  // A leader, and so its undo, may take the annotation into another plane.
  const auto undoable = [this](bool (Self::*add)()) { return Action(add, &Self::InitIndication); };
  AddTransition(reference, target, Taken(ReferenceAgent), Noting(&Self::ReinitReferenceAgents));
  AddTransition(reference, reference, Taken(CaptureAgent), undoable(&Self::AddLeaderAtOrigin));
  QORDialogTransition* toTarget =
      AddTransition(target, target, IsOutputSetCondition(TargetAgent), undoable(&Self::AddLeaderOnPick));
  toTarget->AddAction(Action(&Self::ReinitReferenceAgents));
  toTarget->AddAction(Action(&Self::InitIndication));
  AddTransition(target, target, IsOutputSetCondition(IndicationAgent), undoable(&Self::AddFreeLeader));
  // The agent isn't reinitialised here, so its value is still there for the transition out of the
  // reference state, which takes it as the next annotation.
  AddTransition(target, reference, IsOutputSetCondition(ReferenceAgent));
  return S_OK;
}

// TakeReference runs inside the condition, so the annotation is known before the action of the
// transition, such as AddLeaderAtOrigin, starts.
QORDiaCondition QORDbcAddLeaderCmd::Taken(QORPathElementAgent* agent) {
  return And(IsOutputSetCondition(agent), Condition([this, agent] {
               TakeReference(agent->GetValue());
               return true;
             }));
}

bool QORDbcAddLeaderCmd::AddLeaderOnPick() {
  const bool isClicked = TargetAgent->GetValue()->GetHitPoint().has_value();
  if (!AddTargetLeader()) return false;
  if (!isClicked) return true;
  host::Feature& drawing = *host::DrawingBehind(Annotation);
  // The new leader is recognised by the highest number: among 3, 7 and 5 it is 7. There is at
  // least one, since AddTargetLeader has succeeded.
  host::Feature& added = *std::ranges::max(host::AllLeadersOf(drawing), {}, &host::Feature::Number);
  host::NoteEndPutByHand(added);
  return true;
}

QOR_CLASS(QORDbcAddLeaderCmd, QORStateCommand)
