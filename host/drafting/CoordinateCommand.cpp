/*
 * Runs the command as a single state that returns to itself: a pick makes dimensions, and a click
 * places the last of them. `acts_.Now()` holds what is still to be placed, and decides what a
 * click does and which prompt shows.
 */
#include "drafting/CoordinateCommand.h"

#include "command/Engine.h"
#include "component/Registration.h"
#include "drafting/Drawing.h"

HRESULT QORDimCoordCmdExt::BuildGraph() {
  SelectionAgent = CreateSelectionAgent();
  IndicationAgent = new QORIndicationAgent("IndicationAgent");
  QORDialogState* state = GetInitialState("Pick");
  state->AddDialogAgent(SelectionAgent);
  state->AddDialogAgent(IndicationAgent);
  AddCSOClient(SelectionAgent);
  using Self = QORDimCoordCmdExt;
  AddTransition(state, state, IsOutputSetCondition(SelectionAgent), Action(&Self::Pick, &Self::Undo, &Self::Redo));
  AddTransition(state, state, And(IsOutputSetCondition(IndicationAgent), Condition([this] { return acts_.Now(); })),
                Action(&Self::Place, &Self::Undo, &Self::Redo));
  // With a dimension to place, this condition holds as well as the one before, so it has to come
  // after that.
  AddTransition(state, nullptr, IsOutputSetCondition(IndicationAgent));
  return S_OK;
}

bool QORDimCoordCmdExt::DropUnfinished() {
  if (acts_.Now()) acts_.Undo();
  return true;
}

bool QORDimCoordCmdExt::Pick() {
  // Begun before anything is made, so that it spans the making; only success hands it to the act.
  QORRevocableChange change;
  QORIDrwCoordDimension_var made;
  if (SUCCEEDED(SelectionProcessed(made))) {
    acts_.Begin(std::move(change));
    acts_.Now() = made;
  }
  AwaitNext();
  if (!made) host::TheEngine().RefusePick();
  return made;
}

void QORDimCoordCmdExt::Place() {
  acts_.Begin();
  // Leaves nothing to place, so the next click ends the command.
  if (const QORIDrwAnnotation_var drawing = std::exchange(acts_.Now(), nullptr))
    drawing->SetPosition(IndicationAgent->GetValue());
  AwaitNext();
}

void QORDimCoordCmdExt::Undo() {
  acts_.Undo();
  AwaitNext();
}

void QORDimCoordCmdExt::Redo() {
  acts_.Redo();
  AwaitNext();
}

void QORDimCoordCmdExt::AwaitNext() {
  // Both transitions wait for output, so the agents start afresh after each act.
  SelectionAgent->InitializeAcquisition();
  IndicationAgent->InitializeAcquisition();
  GetCurrentState()->SetResourceID(acts_.Now() ? "Place" : "Pick");
}

QOR_CLASS(QORDimCoordCmdExt, QORStateCommand)
