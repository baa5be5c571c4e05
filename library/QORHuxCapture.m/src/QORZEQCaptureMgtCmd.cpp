/*
 * Takes a selection, then opens a dialog that shows which captures display it. BuildGraph links
 * the two states, and OpenDialog runs on the transition between them: it gathers the captures from
 * the sets of the document and passes them to the dialog with the selection. If there is nothing
 * to manage, a warning comes instead. The panel's action applies the choice.
 */
#include "QORZEQCaptureMgtWnd.h"
#include "QORZEQMessageBoxes.h"
#include "command/Editor.h"
#include "command/StateCommand.h"
#include "component/Registration.h"
#include "dialog/Panel.h"

// Lets the user choose which captures display the selected annotations, views, geometric elements and captures.
class QORZEQCaptureMgtCmd : public QORStateCommand {
public:
  QORZEQCaptureMgtCmd() : QORStateCommand("QORZEQCapMgt") {}
  HRESULT BuildGraph() override;

private:
  void OpenDialog();
  void EndWithWarning(const char* box, const char* key);

  QOROwned<QORPathElementAgent> selectionAgent_;
  host::Panel<QORZEQCaptureMgtWnd> dialog_{*this, Action([this] { dialog_->Apply(); })};
};

HRESULT QORZEQCaptureMgtCmd::BuildGraph() {
  // The selection later sorts the picked objects by its own table of types, so a type added here
  // is dropped there until the table has it too.
  selectionAgent_ = new QORPathElementAgent(
      "ZEQSelectionAgent", QORListOfQORString{"QORIZEQ", "QORIZEQView", "QORIZEQGeometry", "QORIZEQCapture"},
      QORAgentList);
  AddCSOClient(selectionAgent_);
  QORDialogState* selecting = GetInitialState("SelectAnnotationState");
  QORDialogState* managing = AddDialogState("ManageCaptureState ");
  managing->SetResourceID("ManageCaptureState");
  On(selectionAgent_, selecting, managing, &QORZEQCaptureMgtCmd::OpenDialog);
  dialog_.EndsCommandIn({managing});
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
  dialog_->Build();
  // Init fills the lists that Build makes, so it must come second. The window is shown only once
  // Init has found a capture that can manage the selection.
  if (FAILED(dialog_->Init(QORZEQCaptureSelection(*selectionAgent_->GetListOfValues()), std::move(captures))))
    return EndWithWarning("WarningNoCaptureCanManage", "QORZEQ.NoCaptureCanManage");
  dialog_->SetVisibility(QORDlgShow);
}

void QORZEQCaptureMgtCmd::EndWithWarning(const char* box, const char* key) {
  QORZEQWarn(box, "QORZEQCommand", key);
  dialog_.Close(false);
}

QOR_COMMAND(QORZEQCaptureMgtCmd, QORStateCommand)
