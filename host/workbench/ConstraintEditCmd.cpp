#include "annotation/Constraints.h"
#include "command/Application.h"
#include "command/Behaviours.h"
#include "component/Errors.h"
#include "component/Registration.h"
#include "dialog/Panel.h"
#include "dialog/ParameterEditor.h"
#include "geometry/ProductStore.h"
#include "model/Attempt.h"
#include "model/Feature.h"
#include "model/Settling.h"
#include "parameters/ParameterStore.h"
#include "services/UIResources.h"
#include "workbench/PartUpdate.h"

// Edits the parameter of a constraint. The part follows at once, unless its automatic update is off.
class QORDimCstEditCmd : public QORStateCommand {
public:
  explicit QORDimCstEditCmd(QORIVbeParm* parameter) : QORStateCommand("QORDimCstEditCmd"), parameter_(parameter) {}

  HRESULT BuildGraph() override {
    panel_ = new QORDlgDialog(QORMainWindow(), "ConstraintPanel", QORDlgWndOK | QORDlgWndCancel);
    panel_->SetTitle(FindResource("Title").value_or(""));
    auto* editor = new QORVbeParamFrame(panel_, "Value", parameter_, QORVbeWithSpinner | QORVbeLabel);
    editor->SetTitle(Owner().DisplayName() + " " + host::Feature::Of(parameter_)->DisplayName());
    panel_->SetVisibility(QORDlgShow);
    panel_.EndsCommandIn({GetInitialState("EditValue")});
    return S_OK;
  }

  int Cancel(QORCommand*, QORNotification*) override {
    panel_ = nullptr;
    if (!panel_.IsConfirmed() || !host::Feature::Of(parameter_)) ExecuteUndoAtEnd();
    return 0;
  }

private:
  host::Feature& Owner() const { return *host::Feature::Of(parameter_)->Father(); }

  // Tries the value, and says what is wrong with it.
  bool IsPossible() const {
    if (!host::Feature::Of(parameter_)) return true;
    bool changesPart = false;
    try {
      const host::FullUpdate full;
      const QORAttempt takenBack;
      Owner().Update();
      changesPart = takenBack.HasChanged();
      host::UpdateWithPart(Owner());
    } catch (const QORError& error) {
      QORZEQDisplayError::Display(&error);
      return false;
    }
    if (!changesPart) return true;
    host::Feature& parameter = *host::Feature::Of(parameter_);
    const bool isAutomatic = QORMMUpdateSettings::GetAutomaticUpdate() == 1;
    parameter.Set(host::ParameterWaits, true);
    parameter.Set(host::HeldBack, !isAutomatic);
    if (isAutomatic) QORPrtUpdateCom::Run();
    return true;
  }

  QORIVbeParm_var parameter_;
  host::Panel<QORDlgDialog> panel_{*this, Action([this] { return IsPossible(); })};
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
