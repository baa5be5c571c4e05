/*
 * Shows the pitch and the tolerance classes of a thread, and writes what the user chooses straight
 * into the attributes of its dimension. The constructor reads the classes and the pitch from the
 * thread; SetDimension then takes the dimension and fills the controls from it. The callbacks use
 * dimension_ without a test, so SetDimension has to come before the user can touch a control. Both
 * attributes are written first and the drawing renewed after, through UpdateDimension.
 */
#include "QORZEQThreadDiameterFrame.h"

#include <cwctype>

#include "QORZEQAttributes.h"
#include "QORZEQLengthSpinner.h"
#include "annotation/FeatureDimensioning.h"
#include "annotation/Set.h"
#include "component/Errors.h"
#include "component/Registration.h"
#include "parameters/Parameter.h"

namespace {

constexpr int ClassWidth = 5;

// A thread has a class such as 6H. The class of a fit, H7, begins with its letter.
bool IsThreadClass(const QORUnicodeString& name) { return !name.IsEmpty() && std::iswdigit(name.Wide().front()); }

}  // namespace

QORZEQThreadDiameterFrame::QORZEQThreadDiameterFrame(QORBaseUnknown* threaded, QORDialog* parent, const char* name,
                                                     int style)
    : QORDlgFrame(parent, name, style) {
  const QORIPrtThreadStandard_var thread = threaded;
  // Returning here leaves the control pointers null, and SetDimension looks at classes_ to learn
  // that there is nothing to fill.
  if (!thread) return;
  QORListValQORUnicodeString classes;
  QORIVbeParm_var designation, diameter, pitch;
  double metres = 0;
  thread->GetToleranceClasses(classes);
  thread->GetDiameterParameters(designation.Out(), diameter.Out(), pitch.Out());
  // Without a pitch parameter metres stays 0, and the spinner shows that.
  if (pitch) pitch->GetReal(&metres);

  pitchButton_ = new QORDlgCheckButton(this, "ZEQCheckPitch");
  BuildPitchSpinner(metres);
  classButton_ = new QORDlgCheckButton(this, "ZEQCheckTabul");
  classes_ = new QORDlgCombo(this, "ZEQComboTabul");
  classes_->SetVisibleTextWidth(ClassWidth);
  for (const QORUnicodeString& each : classes) classes_->SetLine(each);
  SetHorizontalAttachment(0, 0, {pitchButton_, pitch_});
  SetHorizontalAttachment(1, 0, {classButton_, classes_});

  AddAnalyseNotificationCB(pitchButton_, pitchButton_->GetChkBModifyNotification(),
                           [this](auto...) { OnPitchChecked(); });
  AddAnalyseNotificationCB(classButton_, classButton_->GetChkBModifyNotification(),
                           [this](auto...) { OnTabulatedChecked(); });
  AddAnalyseNotificationCB(classes_, classes_->GetComboSelectNotification(),
                           [this](auto...) { SetTabulatedValue(classes_->GetLine(classes_->GetSelect())); });
}

void QORZEQThreadDiameterFrame::BuildPitchSpinner(double metres) {
  pitch_ = new QORDlgSpinner(this, "ZEQPitchSpinn");
  pitch_->SetUnit(QORZEQCodeOfLengthUnit());
  pitch_->SetValue(metres);
  // The spinner only shows the pitch of the thread and is not enabled anywhere here. What the user
  // decides is whether the dimension names it, by the check button.
  pitch_->SetSensitivity(QORDlgDisable);
}

HRESULT QORZEQThreadDiameterFrame::SetDimension(QORIZEQAdvDim* dimension) {
  if (!dimension) return E_FAIL;
  dimension_ = dimension;
  if (classes_) InitFromDimension();
  return S_OK;
}

// Filling the controls also writes: the last step stores the class and renews the drawing, even if
// the user changes nothing.
void QORZEQThreadDiameterFrame::InitFromDimension() {
  // Comes before the attributes are read, so that the parameters of the thread are prepared by the
  // set when TabulatedValue is looked up.
  if (const QORIZEQSetServices_var set = Ask(dimension_, &QORIZEQ::GetSet))
    set->PrepareThreadParameters(QORIZEQ_var(dimension_));
  pitchButton_->SetState(QORDlgCheckedIf(QORZEQAttributes(dimension_).GetBoolean("Pitch")));

  QORUnicodeString present;
  if (const QORIVbeParm_var tabulated = QORZEQAttributes(dimension_).GetObject("TabulatedValue"))
    tabulated->GetText(present);
  // With 6H stored the box is checked and the list enabled. With H7, or no text at all, both are
  // off and an empty text is written below.
  const bool hasClass = IsThreadClass(present);
  classButton_->SetState(QORDlgCheckedIf(hasClass));
  classes_->SetSensitivity(QORDlgEnabledIf(hasClass));
  // A stored class that equals no line selects nothing, but its text is still written back as it
  // was.
  for (int line = 0; line < classes_->GetLineCount(); ++line)
    if (classes_->GetLine(line) == present) classes_->SetSelect(line);
  // A fit class that the dimension had before would be drawn as the class of the thread.
  SetTabulatedValue(hasClass ? present : QORUnicodeString());
}

void QORZEQThreadDiameterFrame::OnPitchChecked() {
  QORZEQAttributes(dimension_).SetBoolean("Pitch", pitchButton_->IsChecked());
  UpdateDimension();
}

void QORZEQThreadDiameterFrame::OnTabulatedChecked() {
  const bool hasClass = classButton_->IsChecked();
  classes_->SetSensitivity(QORDlgEnabledIf(hasClass));
  // GetSelect is negative while no line is chosen, so the first line is selected before GetLine
  // needs an index.
  if (hasClass && classes_->GetSelect() < 0) classes_->SetSelect(0);
  // Unchecking empties the stored text but leaves the line selected in the list, so checking the
  // box again brings the same class back.
  SetTabulatedValue(hasClass ? classes_->GetLine(classes_->GetSelect()) : QORUnicodeString());
}

void QORZEQThreadDiameterFrame::SetTabulatedValue(const QORUnicodeString& name) {
  // The value type is set even for an empty name, so a dimension that had a fit before counts as a
  // thread class from here on.
  QORZEQAttributes(dimension_).SetInteger("ValueType", QORZEQThreadClass);
  if (const QORIVbeParm_var tabulated = QORZEQAttributes(dimension_).GetObject("TabulatedValue"))
    tabulated->SetText(name);
  UpdateDimension();
}

// An interface that the dimension lacks gives an empty pointer, and its step is skipped. The
// drawing is regenerated before the feature is updated.
void QORZEQThreadDiameterFrame::UpdateDimension() {
  if (const QORIZEQRegenerate_var drawing = dimension_) drawing->Regenerate();
  if (const QORISpecUpdate_var feature = dimension_) QORXHContext::Run([&] { feature->Update(); });
}

QOR_CLASS(QORZEQThreadDiameterFrame, QORDlgFrame)
