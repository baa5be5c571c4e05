#include "annotation/Constraints.h"
#include "command/Application.h"
#include "command/Behaviours.h"
#include "command/StateCommand.h"
#include "component/Errors.h"
#include "component/Registration.h"
#include "dialog/ParameterEditor.h"
#include "dialog/Windows.h"
#include "model/Attempt.h"
#include "model/Feature.h"
#include "parameters/ParameterStore.h"
#include "services/UIResources.h"

// Edits the parameter of a constraint. The update of the part is left to whoever started it.
class QORDimCstEditCmd : public QORStateCommand {
public:
  explicit QORDimCstEditCmd(QORIVbeParm* parameter) : QORStateCommand("QORDimCstEditCmd"), parameter_(parameter) {}

  HRESULT BuildGraph() override {
    panel_ = new QORDlgDialog(QORMainWindow(), "ConstraintPanel", QORDlgWndOK | QORDlgWndCancel);
    panel_->SetFather(this);
    panel_->SetTitle(FindResource("Title").value_or(""));
    auto* editor = new QORVbeParamFrame(panel_, "Value", parameter_, QORVbeWithSpinner | QORVbeLabel);
    editor->SetTitle(Owner().DisplayName() + " " + host::Feature::Of(parameter_)->DisplayName());
    panel_->SetVisibility(QORDlgShow);
    for (QORNotification* closing : panel_->GetClosingNotifications())
      AddAnalyseNotificationCB(panel_, closing, &QORDimCstEditCmd::OnPanelClosed);

    closed_ = new QORDialogAgent("AgentPanel");
    QORDialogState* editing = GetInitialState("EditValue");
    editing->AddDialogAgent(closed_);
    AddTransition(editing, nullptr, IsOutputSetCondition(closed_));
    return S_OK;
  }

  int Cancel(QORCommand*, QORNotification*) override {
    panel_ = nullptr;
    if (!confirmed_) ExecuteUndoAtEnd();
    return 0;
  }

private:
  host::Feature& Owner() const { return *host::Feature::Of(parameter_)->Father(); }

  void OnPanelClosed(QORCommand*, QORNotification* notification, void*) {
    const bool isOK = notification == panel_->GetDiaOKNotification() && host::Feature::Of(parameter_);
    confirmed_ = isOK && IsPossible();
    if (confirmed_ || !isOK) closed_->Accept();
  }

  // Tries the value, and says what is wrong with it.
  bool IsPossible() const {
    bool changesPart = false;
    try {
      const QORAttempt takenBack;
      Owner().Update();
      changesPart = takenBack.HasChanged();
    } catch (const QORError& error) {
      QORZEQDisplayError::Display(&error);
      return false;
    }
    if (changesPart) host::Feature::Of(parameter_)->Set(host::ParameterWaits, true);
    return true;
  }

  QORIVbeParm_var parameter_;
  QOROwned<QORDlgDialog> panel_;
  QOROwned<QORDialogAgent> closed_;
  bool confirmed_ = false;
};
QOR_CLASS(QORDimCstEditCmd, QORStateCommand)

class ConstraintEdit : public QORExtIEdit {
public:
  static bool Answers(QORBaseUnknown* object) { return Is<QORIDimCst>(object); }

  QORCommand* Activate(QORPathElement*) override {
    const QORIVbeParm_var parameter = Ask(this, &QORIDimCst::GetParameter);
    return parameter ? new QORDimCstEditCmd(parameter) : nullptr;
  }
};
QOR_EXTENSION(ConstraintEdit, "QORVbeParm QORSketchConstraint", QORIEdit)
