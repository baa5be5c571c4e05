/*
 * Makes projected views in two states: the first selects the front view, the second loops on
 * itself for the presses in the panel. A press arrives as a notification with a direction;
 * CreateProjectedView makes the view, stores it in madeViews_ and has the panel record the
 * direction. These two histories must grow and shrink together, since undo takes the last entry
 * from both. Cancel finishes the command, whether or not the panel was confirmed.
 */
#include "QORZEQCmdProjectedViewWnd.h"
#include "QORZEQViewToolbox.h"
#include "annotation/ViewModelServices.h"
#include "component/Registration.h"
#include "dialog/Panel.h"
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

  QOROwned<QORPathElementAgent> viewAgent_;
  QOROwned<QORDialogAgent> pushButtonAgent_;
  host::Panel<QORZEQCmdProjectedViewWnd> panel_{*this};
  QORIXOVSet_var set_;
  QORIZEQView_var motherView_;
  std::vector<QORBaseUnknown_var> madeViews_;
};

HRESULT QORZEQCmdProjectedView::BuildGraph() {
  viewAgent_ = new QORPathElementAgent("ZEQViewAgent", QORIZEQView::InterfaceName);
  viewAgent_->SetFilter(Filter(&QORZEQCmdProjectedView::IsFrontView));
  QORDialogState* selecting = GetInitialState("SelectMotherView");

  pushButtonAgent_ = new QORDialogAgent("AgentPushButton");
  pushButtonAgent_->AcceptOnNotify(nullptr, "QORZEQNotifProjectedView");
  QORDialogState* projecting = AddDialogState("UsePanel");

  On(viewAgent_, selecting, projecting, &QORZEQCmdProjectedView::ShowPanel);
  // Returning to the same state makes each press a separate action with its own undo.
  On(pushButtonAgent_, projecting, projecting,
     Action(&QORZEQCmdProjectedView::CreateProjectedView, &QORZEQCmdProjectedView::UndoProjectedView));
  panel_.EndsCommandIn({projecting});
  return S_OK;
}

bool QORZEQCmdProjectedView::IsFrontView(QORPathElementAgent* agent) {
  const QORIZEQView_var view = agent->GetElementValue();
  int kind = 0;
  return view && SUCCEEDED(view->GetKind(&kind)) && kind == QORZEQFrontView;
}

void QORZEQCmdProjectedView::ShowPanel() {
  motherView_ = viewAgent_->GetElementValue();
  // Read once here; creation and the final management update both use it.
  set_ = Ask(motherView_, &QORIZEQView::GetSet);

  panel_ = new QORZEQCmdProjectedViewWnd;
  panel_->Build();
}

void QORZEQCmdProjectedView::CreateProjectedView() {
  const QORHandle<QORZEQNotifProjectedView> request = pushButtonAgent_->GetNotification();
  const auto services = QORComponent<QORIZEQViewModelServices>(QORIZEQViewModelServices::ComponentName);
  QORIZEQView_var view;
  // A failure returns before either history changes, so the button stays available.
  if (!services || FAILED(services->CreateProjectedView(motherView_, request->GetDirection(), view.Out(), set_)))
    return;

  madeViews_.push_back(view->GetImpl());
  QORZEQViewToolbox::ShowNewView(view);
  panel_->RecordDirection(request->GetDirection());
}

// The host has taken the press back already. One that made no view has taken none along.
void QORZEQCmdProjectedView::UndoProjectedView() {
  // A last view that still exists shows that the undone press made none. If Top succeeds and Left
  // fails, undoing Left finds the top view alive and returns; undoing Top then finds it null and
  // removes both records.
  if (madeViews_.empty() || !madeViews_.back()->IsNull()) return;
  madeViews_.pop_back();
  panel_->UndoLastDirection();
}

int QORZEQCmdProjectedView::Cancel(QORCommand*, QORNotification*) {
  if (!panel_.IsConfirmed())
    ExecuteUndoAtEnd();
  else if (!madeViews_.empty())
    QORZEQUIResourcesServices::UpdateManagement(madeViews_.front(), set_);
  return 0;
}

QOR_COMMAND(QORZEQCmdProjectedView, QORStateCommand)
