/*
 * Applies the service operation chosen by the subclass to one selected view and then ends.
 */
#include "QORZEQOneViewCmd.h"

#include "component/Registration.h"

HRESULT QORZEQOneViewCmd::BuildGraph() {
  viewAgent_ = new QORPathElementAgent("ZEQViewAgent", QORIZEQView::InterfaceName);
  AddCSOClient(viewAgent_);
  auto* notOneView = new QORDialogAgent("AgentNotOneViewSelected");
  // Accepts without a filter, so a selection that does not supply one view ends the command
  // instead of leaving it waiting.
  notOneView->Accept();

  QORDialogState* state = GetInitialState("pSelectState");
  On(viewAgent_, state, nullptr, &QORZEQOneViewCmd::ActOnSelectedView);
  On(notOneView, state, nullptr);
  return S_OK;
}

bool QORZEQOneViewCmd::ActOnSelectedView() {
  const QORIZEQView_var view = viewAgent_->GetElementValue();
  const auto services = QORService<QORIZEQViewServices>();
  return view && services && SUCCEEDED((*services.*operation_)(view));
}

QOR_CLASS(QORZEQOneViewCmd, QORStateCommand)
