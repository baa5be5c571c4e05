/*
 * Lets the user name a datum target and choose its form and sizes, with each change written to the
 * target. Naming and form are changed by reading the target's current settings, altering what was
 * chosen and writing the whole back, so that the other settings survive. The free label and size
 * editors work on the target's parameters directly, and a change there redraws the annotation. The
 * geometry decides whether a form can be chosen at all.
 */
#include "QORZEQDatumTargetWind.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "QORZEQBoundSize.h"
#include "QORZEQLabels.h"
#include "command/Application.h"
#include "component/Registration.h"

namespace {

constexpr int TargetWindowStyle = 0x1040C00, TargetFrameStyle = 0xC0000, AttachmentStyle = 5;
constexpr int TargetLabelWidth = 10, SizeWidth = 5;
constexpr double SizeStep = 0.1;

// The three forms take rows 2, 3 and 4, which is why the sizes are at 5; another form would need
// SizesRow moved.
enum { NamingRow, LabelRow, FirstFormRow, SizesRow = 5, WarningRow };

constexpr std::pair<QORZEQTargetForm, const char*> Forms[] = {{QORZEQPointForm, "PointOnlyButton"},
                                                              {QORZEQCircularForm, "DiameterButton"},
                                                              {QORZEQRectangularForm, "RectangularButton"}};

}  // namespace

QORZEQDatumTargetWind::QORZEQDatumTargetWind(QORIZEQDatumTarget* target, bool warnsOfOldForm)
    : QORDlgDialog(QORMainWindow(), "QORZEQDatumTargetWind", TargetWindowStyle),
      target_(target),
      atOpening_(QORZEQTargetSettings::Of(target)),
      frame_(new QORDlgFrame(this, "FrameMain", TargetFrameStyle)) {
  BuildNaming();
  BuildForms();
  // A line or a face with QORZEQNoForm is in order and gives no warning; neither does a target
  // without geometry, whatever its form.
  if (warnsOfOldForm && IsFormless() && atOpening_.form != QORZEQNoForm) BuildOldFormWarning();
  Attach4Sides(frame_);
}

QORVbeParamFrame* QORZEQDatumTargetWind::BuildEditor(const char* name, const char* attribute, int options, int width) {
  const QORIVbeParm_var parameter = QORZEQAttributes(target_).GetObject(attribute);
  auto* editor = new QORVbeParamFrame(frame_, name, parameter, options);
  editor->SetVisibleTextWidth(width);
  if (options & QORVbeWithSpinner) QORZEQBoundSize(parameter, SizeStep);
  AddCallback(parameter, QORIParmEvents::ValueChange, [this](auto...) { QORZEQRedraw(target_); });
  return editor;
}

// The label

void QORZEQDatumTargetWind::BuildNaming() {
  automaticNaming_ = new QORDlgCheckButton(frame_, "NomageAutoButton");
  automaticNaming_->SetState(QORDlgCheckedIf(atOpening_.isNamedAutomatically));
  AddAnalyseNotificationCB(automaticNaming_, automaticNaming_->GetChkBModifyNotification(),
                           [this](auto...) { OnAutomaticNaming(); });
  auto* title = new QORDlgLabel(frame_, "LabelTarget");
  automaticLabel_ = new QORDlgEditor(frame_, "LabelEditor");
  automaticLabel_->SetVisibleTextWidth(TargetLabelWidth);
  automaticLabel_->SetSensitivity(QORDlgDisable);
  freeLabel_ = BuildEditor(" FreeLabel", "FreeLabel", 0, TargetLabelWidth);
  if (QORUnicodeString text; SUCCEEDED(GetResourceValueFromKey("FreeLabel", text))) freeLabel_->SetTitle(text);

  frame_->SetHorizontalAttachment(NamingRow, AttachmentStyle, {automaticNaming_});
  frame_->SetHorizontalAttachment(LabelRow, AttachmentStyle, {title, automaticLabel_, freeLabel_});
  ShowNaming();
}

void QORZEQDatumTargetWind::OnAutomaticNaming() {
  QORZEQTargetSettings settings = QORZEQTargetSettings::Of(target_);
  settings.isNamedAutomatically = automaticNaming_->IsChecked();
  // The label shown until now becomes the free label, so the text doesn't jump when automatic
  // naming goes off. It is read before WriteTo, while the target still has its automatic name.
  if (!settings.isNamedAutomatically) settings.freeLabel = QORZEQLabelOf(target_);
  settings.WriteTo(target_);
  ShowNaming();
}

void QORZEQDatumTargetWind::ShowNaming() {
  automaticLabel_->SetText(QORZEQLabelOf(target_));
  automaticLabel_->SetVisibility(QORDlgShownIf(automaticNaming_->IsChecked()));
  freeLabel_->SetVisibility(QORDlgShownIf(!automaticNaming_->IsChecked()));
}

// The form

void QORZEQDatumTargetWind::BuildForms() {
  for (int row = FirstFormRow; const auto& [form, name] : Forms) {
    QORDlgRadioButton* button = forms_[form] = new QORDlgRadioButton(frame_, name);
    frame_->SetHorizontalAttachment(row++, AttachmentStyle, {button});
    // The notification comes after the loop is over, so the lambda keeps its own copies of the
    // button pointer and the form.
    AddAnalyseNotificationCB(button, button->GetRadBModifyNotification(), [this, button, chosen = form](auto...) {
      // A radio button may also report that it lost its check; only the one now checked writes a
      // form.
      if (button->IsChecked()) SetTargetForm(chosen);
    });
  }
  firstSize_ = BuildEditor("EditorDim", "FirstDim", QORVbeWithSpinner, SizeWidth);
  auto* times = new QORDlgLabel(frame_, "LabelSpace2");
  secondSize_ = BuildEditor("EditorDim2", "SecondDim", QORVbeWithSpinner, SizeWidth);
  frame_->SetHorizontalAttachment(SizesRow, AttachmentStyle, {firstSize_, times, secondSize_});
  ShowForm();
}

void QORZEQDatumTargetWind::BuildOldFormWarning() {
  auto* icon = new QORDlgLabel(frame_, "OldTargetWrngIcon");
  icon->SetIconName("I_ZEQWarning");
  frame_->SetHorizontalAttachment(WarningRow, AttachmentStyle, {icon, new QORDlgLabel(frame_, "OldTargetForm")});
}

bool QORZEQDatumTargetWind::IsFormless() const {
  const QORITTRS_var geometry = QORZEQSupportOf(target_);
  // Both tests must hold for a point: a support of spherical class with another canonicity is
  // formless, as is one of any other class.
  return geometry && !(ClassOf(geometry) == QORClassSpherical && CanonicityOf(geometry) == QORCanonicityPoint);
}

void QORZEQDatumTargetWind::SetTargetForm(QORZEQTargetForm form) {
  QORZEQTargetSettings settings = QORZEQTargetSettings::Of(target_);
  settings.form = form;
  settings.WriteTo(target_);
  ShowForm();
}

void QORZEQDatumTargetWind::ShowForm() {
  // This is for display only: a stored form that the geometry doesn't admit stays in the target.
  // No button stands for QORZEQNoForm, so none is checked then.
  const QORZEQTargetForm shown = IsFormless() ? QORZEQNoForm : QORZEQTargetSettings::Of(target_).form;
  for (const auto& [form, button] : forms_) {
    button->SetState(QORDlgCheckedIf(form == shown));
    button->SetSensitivity(QORDlgEnabledIf(!IsFormless()));
  }
  // A circle uses the first size alone, a rectangle both, a point neither.
  firstSize_->SetSensitivity(QORDlgEnabledIf(shown == QORZEQCircularForm || shown == QORZEQRectangularForm));
  secondSize_->SetSensitivity(QORDlgEnabledIf(shown == QORZEQRectangularForm));
}

QOR_CLASS(QORZEQDatumTargetWind, QORDlgDialog)
