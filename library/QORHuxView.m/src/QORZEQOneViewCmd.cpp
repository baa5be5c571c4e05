#include "QORZEQOneViewCmd.h"

#include "component/Registration.h"

HRESULT QORZEQOneViewCmd::BuildGraph() {
  viewAgent_ = new QORPathElementAgent("ZEQViewAgent", QORIZEQView::InterfaceName);
  AddCSOClient(viewAgent_);
  auto* notOneView = new QORDialogAgent("AgentNotOneViewSelected");
  notOneView->Accept();

  QORDialogState* state = GetInitialState("pSelectState");
  state->AddDialogAgent(viewAgent_);
  state->AddDialogAgent(notOneView);
  AddTransition(state, nullptr, IsOutputSetCondition(viewAgent_), Action(&QORZEQOneViewCmd::ActOnSelectedView));
  AddTransition(state, nullptr, IsOutputSetCondition(notOneView));
  return S_OK;
}

bool QORZEQOneViewCmd::ActOnSelectedView() {
  const QORIZEQView_var view = viewAgent_->GetElementValue();
  const auto services = QORService<QORIZEQViewServices>();
  return view && services && SUCCEEDED((*services.*operation_)(view));
}

QOR_CLASS(QORZEQOneViewCmd, QORStateCommand)
