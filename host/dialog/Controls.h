#pragma once

// A change by code notifies exactly when it is made with `notify` 1, whatever the value and the control's state.

#include <limits>

#include "dialog/Dialog.h"

class QORDlgControl : public QORDialog {
public:
  using QORDialog::QORDialog;

  // For display only: a length stays in metres and is never rounded.
  void SetUnit(int code) { unit_ = code; }
  int GetUnitCode() const { return unit_; }
  void SetPrecision(int decimals) { decimals_ = decimals; }
  void SetVisibleTextWidth(int characters) { characters_ = characters; }
  void SetVisibleTextHeight(int lines) { lines_ = lines; }
  void SetVisibleLineCount(int lines) { lines_ = lines; }

protected:
  Size GetSize() override;
  QORUnicodeString Shown(double value) const;
  // The value that a typed number stands for; nothing when it is no number.
  std::optional<double> Meant(const QORUnicodeString& typed) const;

private:
  int unit_ = 0;
  std::optional<int> decimals_;
  int characters_ = 0;
  int lines_ = 1;
};

class QORDlgLabel : public QORDlgControl {
public:
  using QORDlgControl::QORDlgControl;
};

class QORDlgSeparator : public QORDlgControl {
public:
  using QORDlgControl::QORDlgControl;
};

class QORDlgPushButton : public QORDlgControl {
public:
  using QORDlgControl::QORDlgControl;
  QORNotification* GetPushBActivateNotification() { return &pressed_; }

private:
  QORNotification pressed_;
};

// What check and radio buttons have in common. The state is QORDlgCheck or QORDlgUncheck.
class QORDlgToggle : public QORDlgControl {
public:
  using QORDlgControl::QORDlgControl;
  virtual void SetState(int state, int notify = 0);
  bool IsChecked() const { return state_ == QORDlgCheck; }

protected:
  QORNotification modified_;

private:
  int state_ = QORDlgUncheck;
};

class QORDlgCheckButton : public QORDlgToggle {
public:
  using QORDlgToggle::QORDlgToggle;
  QORNotification* GetChkBModifyNotification() { return &modified_; }
};

// Radio buttons with the same parent exclude each other; the one that goes off notifies first.
class QORDlgRadioButton : public QORDlgToggle {
public:
  using QORDlgToggle::QORDlgToggle;
  void SetState(int state, int notify = 0) override;
  QORNotification* GetRadBModifyNotification() { return &modified_; }
};

// A control that the user types into.
class QORDlgField : public QORDlgControl {
public:
  using QORDlgControl::QORDlgControl;
  virtual QORUnicodeString GetText() const = 0;
  // Why the user couldn't enter that; empty when they can.
  virtual std::string Objection(const QORUnicodeString& typed) const = 0;
  virtual void Enter(const QORUnicodeString& typed) = 0;
};

enum QORDlgEditorStyle { QORDlgEdtMultiline = 0x80000, QORDlgEdtReadOnly = 0x4000000 };

// A text; `SetValue` and `SetIntegerValue` make it a number.
class QORDlgEditor : public QORDlgField {
public:
  using QORDlgField::QORDlgField;

  void SetText(const QORUnicodeString& text, int notify = 0);
  QORUnicodeString GetText() const override { return number_ ? Shown(*number_) : text_; }
  void SetValue(double value, int notify = 0);
  double GetValue() const { return number_.value_or(0); }
  void SetIntegerValue(int value, int notify = 0);
  void Clear() { SetText({}); }
  void AppendLine(const QORUnicodeString& line);
  // From 0; -1 clears all.
  void ClearLine(int line = -1);

  void SetSelection(int from, int to) { selection_ = {from, to}; }
  std::pair<int, int> GetSelection() const { return selection_; }
  void SetReadOnly(int readOnly) { readOnly_ = readOnly != 0; }
  void SetTextMaxLength(int length) { maxLength_ = length; }
  // Texts arrive whole, so no key could go to another control.
  void AddFocusKey(int /*key*/) {}

  QORNotification* GetEdtModifyNotification() { return &modified_; }
  QORNotification* GetEdtFocusInNotification() { return &focusIn_; }
  QORNotification* GetEdtFocusOutNotification() { return &focusOut_; }

  std::string Objection(const QORUnicodeString& typed) const override;
  void Enter(const QORUnicodeString& typed) override;

private:
  QORUnicodeString text_;
  std::optional<double> number_;
  bool whole_ = false;
  bool readOnly_ = GetStyle() & QORDlgEdtReadOnly;
  int maxLength_ = std::numeric_limits<int>::max();
  std::pair<int, int> selection_;
  QORNotification modified_, focusIn_, focusOut_;
};

class QORDlgSpinner : public QORDlgField {
public:
  using QORDlgField::QORDlgField;

  void SetRange(double minimum, double maximum, double step);
  double GetStep() const { return step_; }
  void SetValue(double value) { value_ = value; }
  double GetValue() const { return value_; }
  QORNotification* GetSpinModifyNotification() { return &modified_; }

  QORUnicodeString GetText() const override { return Shown(value_); }
  std::string Objection(const QORUnicodeString& typed) const override;
  void Enter(const QORUnicodeString& typed) override;

private:
  double minimum_ = -std::numeric_limits<double>::infinity();
  double maximum_ = std::numeric_limits<double>::infinity();
  double step_ = 1;
  double value_ = 0;
  QORNotification modified_;
};
