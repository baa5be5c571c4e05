#pragma once

#include "annotation/Annotation.h"
#include "dialog/ListControls.h"
#include "dialog/Windows.h"

// Sent by the start button, at both ends of a creation, and by the automation button.
class QORZEQCreateNotification : public QORNotification {};
class QORZEQAutomaticNotification : public QORNotification {};

// The basic dimensions of one tolerance or reference frame.
class QORZEQWndBasicDim : public QORDlgDialog {
public:
  QORZEQWndBasicDim();

  void Build() override;

  void SetTolerance(QORIZEQ* tolerance);
  const std::vector<QORBaseUnknown_var>& GetDimensions() const { return dimensions_; }
  // Reads the list of the tolerance again, and highlights it.
  void RefreshList();
  // The dimension becomes one of the tolerance's; when it is that already, its line is selected.
  void AddDimension(QORIZEQ* dimension);

  // The command listens to the button, so that a removal can be undone. A dimension that no other annotation lists goes
  // with its line.
  QORDlgPushButton* GetRemoveButton() const { return remove_; }
  void RemoveSelected();
  // Not while dimensions are being created.
  void SetEditable(bool editable);
  void EnableAutomation(bool enabled) { automation_->SetSensitivity(QORDlgEnabledIf(enabled)); }
  void ShowPatternType(bool shown) { patternType_->SetVisibility(QORDlgShownIf(shown)); }
  bool IsCartesian() const { return cartesian_->IsChecked(); }

private:
  QORDlgPushButton* AddButton(QORDlgFrame* frame, const char* name, QORNotification* sent);
  void BuildPatternType(QORDlgFrame* control);
  QORUnicodeString Text(const char* key);
  void OnLinesSelected();
  void WriteList();

  QORIZEQ_var tolerance_;
  std::vector<QORBaseUnknown_var> dimensions_;
  QORDlgMultiList* list_ = nullptr;
  QORDlgPushButton *remove_ = nullptr, *start_ = nullptr, *automation_ = nullptr;
  QORDlgFrame* patternType_ = nullptr;
  QORDlgRadioButton* cartesian_ = nullptr;
  QORZEQCreateNotification create_;
  QORZEQAutomaticNotification automatic_;
};
