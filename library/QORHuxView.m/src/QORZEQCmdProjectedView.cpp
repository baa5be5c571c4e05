#include "QORZEQCmdProjectedViewWnd.h"
#include "QORZEQViewToolbox.h"
#include "annotation/ViewModelServices.h"
#include "command/StateCommand.h"
#include "component/Registration.h"
#include "services/UIResources.h"

// Makes the top, left, rear, right and bottom views of a front view, one for each press of a button.
class QORZEQCmdProjectedView : public QORStateCommand {
public:
  QORZEQCmdProjectedView() : QORStateCommand("QORZEQCmdProjectedView") {}

  HRESULT BuildGraph() override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

private:
  bool IsFrontView(QORPathElementAgent* agent);
  void ShowPanel();
  void CreateProjectedView();
  void UndoProjectedView();
  void OnPanelClosed(QORCommand*, QORNotification* notification, void*);

  QOROwned<QORPathElementAgent> viewAgent_;
  QOROwned<QORDialogAgent> pushButtonAgent_;
  QOROwned<QORDialogAgent> closeAgent_;
  QOROwned<QORZEQCmdProjectedViewWnd> panel_;
  QORIXOVSet_var set_;
  QORIZEQView_var motherView_;
  std::vector<QORBaseUnknown_var> madeViews_;
  bool confirmed_ = false;
};

HRESULT QORZEQCmdProjectedView::BuildGraph() {
  viewAgent_ = new QORPathElementAgent("ZEQViewAgent", QORIZEQView::InterfaceName);
  viewAgent_->SetFilter(Filter(&QORZEQCmdProjectedView::IsFrontView));
  QORDialogState* selecting = GetInitialState("SelectMotherView");
  selecting->AddDialogAgent(viewAgent_);

  pushButtonAgent_ = new QORDialogAgent("AgentPushButton");
  pushButtonAgent_->AcceptOnNotify(nullptr, "QORZEQNotifProjectedView");
  closeAgent_ = new QORDialogAgent("AgentClosePanel");
  QORDialogState* projecting = AddDialogState("UsePanel");
  projecting->AddDialogAgent(pushButtonAgent_);
  projecting->AddDialogAgent(closeAgent_);

  AddTransition(selecting, projecting, IsOutputSetCondition(viewAgent_), Action(&QORZEQCmdProjectedView::ShowPanel));
  AddTransition(projecting, projecting, IsOutputSetCondition(pushButtonAgent_),
                Action(&QORZEQCmdProjectedView::CreateProjectedView, &QORZEQCmdProjectedView::UndoProjectedView));
  AddTransition(projecting, nullptr, IsOutputSetCondition(closeAgent_));
  return S_OK;
}

bool QORZEQCmdProjectedView::IsFrontView(QORPathElementAgent* agent) {
  const QORIZEQView_var view = agent->GetElementValue();
  int kind = 0;
  return view && SUCCEEDED(view->GetKind(&kind)) && kind == QORZEQFrontView;
}

void QORZEQCmdProjectedView::ShowPanel() {
  motherView_ = viewAgent_->GetElementValue();
  set_ = Ask(motherView_, &QORIZEQView::GetSet);
  viewAgent_->InitializeAcquisition();

  panel_ = new QORZEQCmdProjectedViewWnd;
  panel_->SetFather(this);
  panel_->Build();
  for (QORNotification* closing : panel_->GetClosingNotifications())
    AddAnalyseNotificationCB(panel_, closing, &QORZEQCmdProjectedView::OnPanelClosed);
}

void QORZEQCmdProjectedView::CreateProjectedView() {
  const QORHandle<QORZEQNotifProjectedView> request = pushButtonAgent_->GetNotification();
  pushButtonAgent_->InitializeAcquisition();
  const auto services = QORComponent<QORIZEQViewModelServices>(QORIZEQViewModelServices::ComponentName);
  QORIZEQView_var view;
  if (!services || FAILED(services->CreateProjectedView(motherView_, request->GetDirection(), view.Out(), set_)))
    return;

  madeViews_.push_back(view->GetImpl());
  QORZEQViewToolbox::ShowNewView(view);
  panel_->RecordDirection(request->GetDirection());
}

// The host has taken the press back already. One that made no view has taken none along.
void QORZEQCmdProjectedView::UndoProjectedView() {
  if (madeViews_.empty() || !madeViews_.back()->IsNull()) return;
  madeViews_.pop_back();
  panel_->UndoLastDirection();
}

void QORZEQCmdProjectedView::OnPanelClosed(QORCommand*, QORNotification* notification, void*) {
  confirmed_ = notification->IsAKindOf("QORDlgDiaOKNotification");
  closeAgent_->Accept();
}

int QORZEQCmdProjectedView::Cancel(QORCommand*, QORNotification*) {
  if (!confirmed_)
    ExecuteUndoAtEnd();
  else if (!madeViews_.empty())
    QORZEQUIResourcesServices::UpdateManagement(madeViews_.front(), set_);
  return 0;
}

QOR_COMMAND(QORZEQCmdProjectedView, QORStateCommand)
