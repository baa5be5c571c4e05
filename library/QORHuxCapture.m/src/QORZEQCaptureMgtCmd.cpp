#include "QORZEQCaptureMgtWnd.h"
#include "QORZEQMessageBoxes.h"
#include "command/Editor.h"
#include "command/StateCommand.h"
#include "component/Registration.h"

// Lets the user choose which captures display the selected annotations, views, geometric elements and captures.
class QORZEQCaptureMgtCmd : public QORStateCommand {
public:
  QORZEQCaptureMgtCmd() : QORStateCommand("QORZEQCapMgt") {}
  HRESULT BuildGraph() override;

private:
  void OpenDialog();
  void EndWithWarning(const char* box, const char* key);
  void OnPanelClosed(QORCommand*, QORNotification* notification, void*);

  QOROwned<QORPathElementAgent> selectionAgent_;
  QOROwned<QORDialogAgent> panelAgent_;
  QOROwned<QORZEQCaptureMgtWnd> dialog_;
};

HRESULT QORZEQCaptureMgtCmd::BuildGraph() {
  selectionAgent_ = new QORPathElementAgent(
      "ZEQSelectionAgent", QORListOfQORString{"QORIZEQ", "QORIZEQView", "QORIZEQGeometry", "QORIZEQCapture"},
      QORAgentList);
  AddCSOClient(selectionAgent_);
  QORDialogState* selecting = GetInitialState("SelectAnnotationState");
  selecting->AddDialogAgent(selectionAgent_);

  panelAgent_ = new QORDialogAgent("AgentPanel");
  QORDialogState* managing = AddDialogState("ManageCaptureState ");
  managing->SetResourceID("ManageCaptureState");
  managing->AddDialogAgent(panelAgent_);

  AddTransition(selecting, managing, IsOutputSetCondition(selectionAgent_), Action(&QORZEQCaptureMgtCmd::OpenDialog));
  AddTransition(managing, nullptr, IsOutputSetCondition(panelAgent_));
  return S_OK;
}

void QORZEQCaptureMgtCmd::OpenDialog() {
  if (Is<QORIXOVCapture>(GetEditor()->GetActiveObject().GetLeaf()))
    return EndWithWarning("WarningInCaptureWorkshop", "QORZEQ.InCaptureWorkshop");
  const QORIZEQList_var sets = Ask(GetEditor()->GetDocument(), &QORIXOVDocument::GetSetList);
  if (!sets) return EndWithWarning("WarningNoCaptureInDocument", "QORZEQ.NoCaptureInDoc");
  std::vector<QORIXOVCapture_var> captures;
  for (const QORBaseUnknown_var& set : ItemsOf(sets))
    for (const QORBaseUnknown_var& capture : ItemsOf(Ask(set, &QORIXOVSet::GetCaptureList)))
      captures.emplace_back(capture);

  dialog_ = new QORZEQCaptureMgtWnd;
  dialog_->SetFather(this);
  dialog_->Build();
  if (FAILED(dialog_->Init(QORZEQCaptureSelection(*selectionAgent_->GetListOfValues()), std::move(captures))))
    return EndWithWarning("WarningNoCaptureCanManage", "QORZEQ.NoCaptureCanManage");
  for (QORNotification* closing : dialog_->GetClosingNotifications())
    AddAnalyseNotificationCB(dialog_, closing, &QORZEQCaptureMgtCmd::OnPanelClosed);
  dialog_->SetVisibility(QORDlgShow);
}

void QORZEQCaptureMgtCmd::EndWithWarning(const char* box, const char* key) {
  QORZEQWarn(box, "QORZEQCommand", key);
  panelAgent_->Accept();
}

void QORZEQCaptureMgtCmd::OnPanelClosed(QORCommand*, QORNotification* notification, void*) {
  if (notification == dialog_->GetDiaOKNotification()) dialog_->Apply();
  panelAgent_->Accept();
}

QOR_COMMAND(QORZEQCaptureMgtCmd, QORStateCommand)
