/*
 * Holds what dialog controls show and accept. Values are stored in base units and converted by
 * Shown and Meant on their way to and from the user. For typed input, Objection gives the reason
 * for a refusal, or an empty string, and Enter then takes the input over and notifies. Setters
 * notify only when asked to.
 */
#include "dialog/Controls.h"

#include <algorithm>
#include <cmath>

#include "component/Registration.h"
#include "component/Text.h"
#include "parameters/Units.h"

using namespace host;

// Without a width of its own, the control is as wide as its title, but at least one character.
QORDialog::Size QORDlgControl::GetSize() {
  return {CharacterWidth * std::max(characters_ ? characters_ : GetTitle().GetLengthInChar(), 1), LineHeight * lines_};
}

// With 0.001 metres per unit, 0.025 is shown as 25, and with two decimals as 25.00.
QORUnicodeString QORDlgControl::Shown(double value) const {
  if (!decimals_) return WithUsersSeparator(FormatNumber(value / MetresPerUnit(unit_)));
  QORUnicodeString text;
  text.BuildFromNum(value / MetresPerUnit(unit_), Concat("%.", std::clamp(*decimals_, 0, 15), "f").c_str());
  return WithUsersSeparator(text.Utf8());
}

std::optional<double> QORDlgControl::Meant(const QORUnicodeString& typed) const {
  const std::optional<double> number = NumberTyped(typed.Utf8());
  return number ? std::optional(*number * MetresPerUnit(unit_)) : std::nullopt;
}

void QORDlgToggle::SetState(int state, int notify) {
  state_ = state;
  if (notify) Notify(&modified_);
}

// Checking one button unchecks its checked sibling. The new state is set before the former button
// notifies, so a handler called then already finds the new choice. Unchecking leaves the siblings
// alone.
void QORDlgRadioButton::SetState(int state, int notify) {
  QORDlgRadioButton* former = nullptr;
  if (state == QORDlgCheck && GetParent())
    for (QORDialog* sibling : GetParent()->GetChildren())
      if (auto* radio = dynamic_cast<QORDlgRadioButton*>(sibling); radio && radio != this && radio->IsChecked())
        former = radio;
  QORDlgToggle::SetState(state);
  if (former) former->QORDlgToggle::SetState(QORDlgUncheck, notify);
  if (notify) Notify(&modified_);
}

void QORDlgEditor::SetText(const QORUnicodeString& text, int notify) {
  text_ = text;
  // Without a number the editor holds text, and Objection and Enter treat input accordingly.
  number_.reset();
  if (notify) Notify(&modified_);
}

void QORDlgEditor::SetValue(double value, int notify) {
  number_ = value;
  if (notify) Notify(&modified_);
}

void QORDlgEditor::SetIntegerValue(int value, int notify) {
  // Stays set when SetValue is called later, so fractions are still refused.
  whole_ = true;
  SetValue(value, notify);
}

void QORDlgEditor::AppendLine(const QORUnicodeString& line) { SetText(text_ + line + "\n"); }

void QORDlgEditor::ClearLine(int line) {
  if (line < 0) return Clear();
  std::wstring text = text_.Wide();
  // Without a further line break this gives the end of the text. The text must not be empty, or
  // size() - 1 would wrap around.
  const auto afterLineAt = [&](std::size_t from) { return std::min(text.find(L'\n', from), text.size() - 1) + 1; };
  std::size_t begin = 0;
  for (; line > 0 && begin < text.size(); --line) begin = afterLineAt(begin);
  if (begin < text.size()) SetText(text.erase(begin, afterLineAt(begin) - begin));
}

std::string QORDlgEditor::Objection(const QORUnicodeString& typed) const {
  if (readOnly_) return "it is read-only";
  if (typed.GetLengthInChar() > maxLength_) return Concat("it takes at most ", maxLength_, " characters");
  if (!number_) return "";
  const std::optional<double> number = Meant(typed);
  if (whole_ && (!number || *number != std::trunc(*number))) return "it takes a whole number";
  return number ? "" : "it takes a number";
}

void QORDlgEditor::Enter(const QORUnicodeString& typed) {
  // Input that is no number keeps the former value, but still notifies.
  if (number_)
    SetValue(Meant(typed).value_or(*number_), 1);
  else
    SetText(typed, 1);
}

void QORDlgSpinner::SetRange(double minimum, double maximum, double step) {
  minimum_ = minimum;
  maximum_ = maximum;
  step_ = step;
}

// Both limits are allowed. They are compared in base units and shown in the user's: with a maximum
// of 0.1 and 0.001 metres per unit, 150 is refused and the message says 100.
std::string QORDlgSpinner::Objection(const QORUnicodeString& typed) const {
  const std::optional<double> number = Meant(typed);
  if (number && *number >= minimum_ && *number <= maximum_) return "";
  return Concat("it takes a number from ", Shown(minimum_), " to ", Shown(maximum_));
}

// The range is not checked here, so Objection has to be asked first.
void QORDlgSpinner::Enter(const QORUnicodeString& typed) {
  value_ = Meant(typed).value_or(value_);
  Notify(&modified_);
}

QOR_CLASS(QORDlgControl, QORDialog)
QOR_CLASS(QORDlgLabel, QORDlgControl)
QOR_CLASS(QORDlgSeparator, QORDlgControl)
QOR_CLASS(QORDlgPushButton, QORDlgControl)
QOR_CLASS(QORDlgCheckButton, QORDlgControl)
QOR_CLASS(QORDlgRadioButton, QORDlgControl)
QOR_CLASS(QORDlgEditor, QORDlgControl)
QOR_CLASS(QORDlgSpinner, QORDlgControl)
