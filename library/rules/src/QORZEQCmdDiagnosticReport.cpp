#include "QORZEQWndDiagnosticReport.h"
#include "annotation/Annotation.h"
#include "command/Editor.h"
#include "command/StateCommand.h"
#include "component/Registration.h"

// Shows the diagnostic of the first selected annotation. Without one it waits until another command ends it.
class QORZEQCmdDiagnosticReport : public QORStateCommand {
public:
  QORZEQCmdDiagnosticReport() : QORStateCommand("QORZEQCmdDiagnosticReport", 64) {}

  HRESULT BuildGraph() override {
    panelAgent_ = new QORDialogAgent("AgentPanel", 0, QORCommandModeBeside);
    QORDialogState* waiting = GetInitialState("InitialStateForDiagnosticReport");
    waiting->AddDialogAgent(panelAgent_);
    AddTransition(waiting, nullptr, IsOutputSetCondition(panelAgent_));
    return S_OK;
  }

  int Activate(QORCommand*, QORNotification*) override {
    if (const QORIZEQValidity_var annotation = dialog_ ? nullptr : SelectedAnnotation()) OpenDialog(annotation);
    return 0;
  }

private:
  static QORIZEQValidity_var SelectedAnnotation() {
    QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
    if (!editor) return nullptr;
    for (const QORPathElement_var& path : editor->GetCSO()->Paths())
      if (const QORIZEQValidity_var annotation = path->Find<QORIZEQValidity>()) return annotation;
    return nullptr;
  }

  void OpenDialog(QORBaseUnknown* annotation) {
    dialog_ = new QORZEQWndDiagnosticReport(nullptr);
    dialog_->BuildForAnnotation(annotation);
    dialog_->SetFather(this);
    for (QORNotification* closing : dialog_->GetClosingNotifications())
      AddAnalyseNotificationCB(dialog_, closing, &QORZEQCmdDiagnosticReport::OnClosing);
  }

  void OnClosing(QORCommand*, QORNotification*, void*) {
    dialog_ = nullptr;
    panelAgent_->Accept();
  }

  QOROwned<QORZEQWndDiagnosticReport> dialog_;
  QOROwned<QORDialogAgent> panelAgent_;
};
QOR_COMMAND(QORZEQCmdDiagnosticReport, QORStateCommand)
