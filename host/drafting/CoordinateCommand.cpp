#include "drafting/CoordinateCommand.h"

#include "drafting/Drawing.h"

HRESULT QORDimCoordCmdExt::BuildGraph() {
  SelectionAgent = CreateSelectionAgent();
  IndicationAgent = new QORIndicationAgent("IndicationAgent");
  QORDialogState* state = GetInitialState("Pick");
  state->AddDialogAgent(SelectionAgent);
  state->AddDialogAgent(IndicationAgent);
  AddCSOClient(SelectionAgent);
  AddTransition(state, state, IsOutputSetCondition(SelectionAgent),
                Action(&QORDimCoordCmdExt::Pick, &QORDimCoordCmdExt::Undo));
  AddTransition(state, state, And(IsOutputSetCondition(IndicationAgent), Condition([this] { return toPlace_.back(); })),
                Action(&QORDimCoordCmdExt::Place, &QORDimCoordCmdExt::Undo));
  AddTransition(state, nullptr, IsOutputSetCondition(IndicationAgent));
  return S_OK;
}

bool QORDimCoordCmdExt::Pick() {
  QORIDrwCoordDimension_var made;
  SelectionProcessed(made);
  SelectionAgent->InitializeAcquisition();
  ToPlace(made ? made : toPlace_.back());
  return made;
}

void QORDimCoordCmdExt::Place() {
  if (const QORIDrwAnnotation_var drawing = toPlace_.back()) drawing->SetPosition(IndicationAgent->GetValue());
  IndicationAgent->InitializeAcquisition();
  ToPlace(nullptr);
}

void QORDimCoordCmdExt::ToPlace(QORIDrwCoordDimension* dimension) {
  toPlace_.emplace_back(dimension);
  ShowPrompt();
}

void QORDimCoordCmdExt::Undo() {
  toPlace_.pop_back();
  ShowPrompt();
}

void QORDimCoordCmdExt::ShowPrompt() { GetCurrentState()->SetResourceID(toPlace_.back() ? "Place" : "Pick"); }

QOR_CLASS(QORDimCoordCmdExt, QORStateCommand)
