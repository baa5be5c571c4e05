#include "QORZEQOneViewCmd.h"

#include "command/Decline.h"
#include "component/Registration.h"

HRESULT QORZEQOneViewCmd::BuildGraph() {
  viewAgent_ = new QORPathElementAgent("ZEQViewAgent", QORIZEQView::InterfaceName);
  AddCSOClient(viewAgent_);
  auto* notOneView = new QORDialogAgent("AgentNotOneViewSelected");
  notOneView->Accept();

  QORDialogState* state = GetInitialState("pSelectState");
  On(viewAgent_, state, nullptr, &QORZEQOneViewCmd::ActOnSelectedView);
  On(notOneView, state, nullptr, [this] { QORDecline(*this, "SelectFirst"); });
  return S_OK;
}

void QORZEQOneViewCmd::ActOnSelectedView() {
  const QORIZEQView_var view = viewAgent_->GetElementValue();
  const auto services = QORService<QORIZEQViewServices>();
  if (!services || FAILED((*services.*operation_)(view))) QORDecline(*this, "SelectFirst");
}

QOR_CLASS(QORZEQOneViewCmd, QORStateCommand)
