/*
 * Builds a dialog of one or two picks that ends in a dimension display made by the leader service.
 * The annotation comes either from the leader given to the constructor or from a first pick. The
 * second pick is accepted only on geometry of that annotation, and its filter notes in Support
 * which TTRS was hit, which CreateDisplay then passes on.
 */
#include "QORZEQCmdAddDimVisu.h"

#include "QORZEQMessageBoxes.h"
#include "component/Registration.h"
#include "dialog/Windows.h"
#include "services/LeaderServices.h"
#include "services/SetAccess.h"
#include "services/TTRSAgent.h"
#include "services/UIResources.h"

namespace {

constexpr const char* Catalogue = "QORZEQCmdAddDimVisu";
constexpr const char* ExtremityState = "SecondStateForAddDimVisu";

// Climbs from leader to father until the father is no leader. For a leader on a leader on an
// annotation, the second call returns the annotation. The result is null when the last father
// isn't one.
QORIZEQ_var OwnerOf(QORIDrwLeader* leader) {
  const QORBaseUnknown_var father = Ask(leader, &QORIDrwLeader::GetFather);
  const QORIDrwLeader_var trunk = father;
  return trunk ? OwnerOf(trunk) : QORIZEQ_var(father);
}

}  // namespace

QORZEQCmdAddDimVisu::QORZEQCmdAddDimVisu(QORIDftLeader* leader, QORCommandMode mode)
    : QORZEQCmdCreationBase(mode), leader_(leader) {
  SetResourceIdentifier(Catalogue);
  Annotation = OwnerOf(leader);
}

HRESULT QORZEQCmdAddDimVisu::BuildGraph() {
  QORListOfQORString types;
  QORZEQTTRSAgent::ObtainOrderedTypeList(types);
  SecondAgent = new QORPathElementAgent("ExtremityAgent", types);
  SecondAgent->SetFilter(Filter(&QORZEQCmdAddDimVisu::IsExtremity));
  // With a known annotation the extremity pick opens the dialog. Otherwise it is reached from the
  // annotation pick, which then becomes MainState.
  QORDialogState* state = Annotation ? GetInitialState(ExtremityState) : AddDialogState(ExtremityState);
  On(SecondAgent, state, nullptr, &QORZEQCmdAddDimVisu::CreateDisplay);
  state->AddDialogAgent(new QORZEQDesignModeAgent);
  MainState = Annotation ? state : AddAnnotationState(state);
  return S_OK;
}

QORDialogState* QORZEQCmdAddDimVisu::AddAnnotationState(QORDialogState* next) {
  using Self = QORZEQCmdAddDimVisu;
  SelectionAgent = new QORPathElementAgent("ZEQSelectionAgent", QORIZEQ::InterfaceName);
  SelectionAgent->SetFilter(And(And(Filter(&Self::FilterUIActiveObject), Filter(&Self::FilterModifiable)),
                                Not(Filter(&Self::FilterDefAnnotAuto))));
  SelectionAgent->SetExplanation(&QORWhyNotInWork);
  AddCSOClient(SelectionAgent);
  QORDialogState* state = GetInitialState("InitialStateForAddDimVisu");
  // Annotation must be noted before the next state begins, because IsExtremity searches its TTRS
  // list.
  On(SelectionAgent, state, next, Noting([this] { Annotation = SelectionAgent->GetElementValue(); }));
  return state;
}

// Notes the support to which the candidate belongs.
bool QORZEQCmdAddDimVisu::IsExtremity(QORPathElementAgent* agent) {
  // The first TTRS in the list that contains the pick wins. A candidate that matches none leaves
  // Support as it was.
  if (!FilterUIActiveObject(agent)) return false;
  for (const QORITTRS_var ttrs : ItemsOf(Ask(Annotation, &QORIZEQ::GetTTRSList)))
    if (SUCCEEDED(QORZEQUIResourcesServices::IsBelongingToTTRS(agent->GetElementValue(), ttrs, agent->GetValue())))
      return (Support = ttrs);
  return false;
}

void QORZEQCmdAddDimVisu::CreateDisplay() {
  QORIZEQ_var display;
  // The user is warned in two cases: there is no leader service, or it fails. Without a leader,
  // leader_ is passed as null.
  if (LeaderService && SUCCEEDED(LeaderService->CreateDimensionDisplay(Annotation, Support, leader_, display.Out())))
    return;
  QORZEQWarn("NoDimVisuCreation", Catalogue, "NoDimVisuCreation");
}

QOR_COMMAND(QORZEQCmdAddDimVisu, QORZEQCmdCreationBase)
