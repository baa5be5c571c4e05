#include "drafting/CoordinateCommand.h"

#include "drafting/Drawing.h"

HRESULT QORDimCoordCmdExt::BuildGraph() {
  SelectionAgent = CreateSelectionAgent();
  IndicationAgent = new QORIndicationAgent("IndicationAgent");
  QORDialogState* state = GetInitialState("Pick");
  state->AddDialogAgent(SelectionAgent);
  state->AddDialogAgent(IndicationAgent);
  AddCSOClient(SelectionAgent);
  AddTransition(state, state, IsOutputSetCondition(SelectionAgent), Action(&QORDimCoordCmdExt::Pick));
  AddTransition(state, state, And(IsOutputSetCondition(IndicationAgent), Condition([this] { return toPlace_; })),
                Action(&QORDimCoordCmdExt::Place));
  AddTransition(state, nullptr, IsOutputSetCondition(IndicationAgent));
  return S_OK;
}

bool QORDimCoordCmdExt::Pick() {
  QORIDrwCoordDimension_var made;
  SelectionProcessed(made);
  SelectionAgent->InitializeAcquisition();
  if (made) ToPlace(made);
  return made;
}

void QORDimCoordCmdExt::Place() {
  if (const QORIDrwAnnotation_var drawing = toPlace_) drawing->SetPosition(IndicationAgent->GetValue());
  IndicationAgent->InitializeAcquisition();
  ToPlace(nullptr);
}

void QORDimCoordCmdExt::ToPlace(QORIDrwCoordDimension* dimension) {
  toPlace_ = dimension;
  GetCurrentState()->SetResourceID(dimension ? "Place" : "Pick");
}

QOR_CLASS(QORDimCoordCmdExt, QORStateCommand)
