#include "QORZEQWndDiagnosticReport.h"
#include "annotation/Annotation.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "dialog/Panel.h"

// Shows the diagnostic of the first selected annotation. Without one it says so, and waits until another command ends
// it.
class QORZEQCmdDiagnosticReport : public QORStateCommand {
public:
  QORZEQCmdDiagnosticReport() : QORStateCommand("QORZEQCmdDiagnosticReport", 64) {}

  HRESULT BuildGraph() override {
    reading_ = GetInitialState("InitialStateForDiagnosticReport");
    dialog_.EndsCommandIn({reading_});
    return S_OK;
  }

  int Activate(QORCommand*, QORNotification*) override {
    if (dialog_) return 0;
    if (const QORIZEQValidity_var annotation = SelectedAnnotation())
      OpenDialog(annotation);
    else
      reading_->SetResourceID("NoAnnotation");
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
  }

  QORDialogState* reading_ = nullptr;
  host::Panel<QORZEQWndDiagnosticReport> dialog_{*this};
};
QOR_COMMAND(QORZEQCmdDiagnosticReport, QORStateCommand)
