#pragma once

#include <map>

#include "QORZEQTargetSettings.h"
#include "dialog/ParameterEditor.h"
#include "dialog/Windows.h"

// Label, form and sizes of a datum target. Each change is written into the target at once.
class QORZEQDatumTargetWind : public QORDlgDialog {
public:
  // With `warnsOfOldForm` it says so when the target has a form that its geometry doesn't admit.
  QORZEQDatumTargetWind(QORIZEQDatumTarget* target, bool warnsOfOldForm);

  // On a line or a face, which gives its extent. A target that has no geometry yet may still get a form.
  bool IsFormless() const;
  void SetTargetForm(QORZEQTargetForm form);
  // The target is again as it was when the dialog opened.
  void Restore() const { atOpening_.WriteTo(target_); }

private:
  void BuildNaming();
  void BuildForms();
  void BuildOldFormWarning();
  QORVbeParamFrame* BuildEditor(const char* name, const char* attribute, int options, int width);

  void OnAutomaticNaming();
  void ShowNaming();
  void ShowForm();

  const QORIZEQDatumTarget_var target_;
  const QORZEQTargetSettings atOpening_;
  QORDlgFrame* const frame_;
  QORDlgCheckButton* automaticNaming_;
  QORDlgEditor* automaticLabel_;
  QORVbeParamFrame *freeLabel_, *firstSize_, *secondSize_;
  std::map<QORZEQTargetForm, QORDlgRadioButton*> forms_;
};
