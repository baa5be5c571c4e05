#include "QORZEQToleranceEditFrame.h"

#include "QORZEQEditorUIServices.h"
#include "component/Registration.h"

QORZEQToleranceEditFrame::QORZEQToleranceEditFrame(QORDialog* parent, const QORString& name, QORIZEQ* annotation,
                                                   int style)
    : QORDlgFrame(parent, name, style),
      Annotation(annotation),
      Attributes(annotation),
      Options(OptionsOf(annotation)) {}

QORDlgCheckButton* QORZEQToleranceEditFrame::AddCheckButton(QORDialog* parent, const char* name, bool checked,
                                                            std::function<void(bool)> changed) {
  auto* button = new QORDlgCheckButton(parent, name);
  button->SetState(QORDlgCheckedIf(checked));
  AddAnalyseNotificationCB(button, button->GetChkBModifyNotification(), [=, this](auto...) {
    changed(button->IsChecked());
    SendGenerateVisu();
  });
  return button;
}

QORVbeParamFrame* QORZEQToleranceEditFrame::AddLengthEditor(QORDialog* parent, const char* name, const char* attribute,
                                                            double low, double high, std::function<void()> changed) {
  const QORIVbeParm_var length = Attributes.GetObject(attribute);
  const QORIParmRange_var range = Ask(length, &QORIVbeParm::GetRange);
  if (!range) return nullptr;
  range->SetRange(low, QORVbe::True, high, QORVbe::True);
  range->SetStep(1);

  auto* editor = new QORVbeParamFrame(parent, name, length, QORVbeWithSpinner);
  editor->SetRoot(QOREditorContext::GetRoot());
  // The help shows the value.
  const auto renewHelp = [=, this] {
    QORZEQEditorUIServices::SetParmEditorHelp(attribute, GetResourceFilename(0), length, editor);
  };
  renewHelp();
  AddCallback(length, QORIParmEvents::ValueChange, [=, this](auto...) {
    if (changed) changed();
    SendGenerateVisu();
    renewHelp();
  });
  return editor;
}

void QORZEQToleranceEditFrame::Enable(std::initializer_list<QORDialog*> controls, bool enabled) {
  for (QORDialog* control : controls)
    if (control) control->SetSensitivity(QORDlgEnabledIf(enabled));
}

QOR_CLASS(QORZEQToleranceEditFrame, QORDlgFrame)
