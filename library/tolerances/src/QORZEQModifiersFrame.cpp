/*
 * Shows the modifiers of one tolerance as rows of check buttons and writes a click straight into
 * the annotation. The feature and the datums run through the same code, each with a Conditions
 * group whose write member points to the method that stores the chosen code. Within a group at
 * most one button stays checked after a click, and none is allowed too. rows_ counts the rows as
 * they are attached, so the order of the calls in the constructor is the order in the dialog.
 */
#include "QORZEQModifiersFrame.h"

#include "annotation/Tolerance.h"
#include "component/Registration.h"
#include "component/Text.h"

namespace {

constexpr int ClearDatums = -1;
// The numbers run against the check button: 0 is checked and 1 is unchecked, so a bool can't be
// passed through as it is.
constexpr int FreeStateApplies = 0, NoFreeState = 1;
// By applicability: what the key of its text ends in.
constexpr const char* ApplicabilityKeys[] = {"Napp", "SND", "SDE"};

}  // namespace

QORZEQModifiersFrame::QORZEQModifiersFrame(QORDialog* parent, const QORString& name, QORIZEQ* annotation, int style)
    : QORZEQToleranceEditFrame(parent, name, annotation, style) {
  if (!Annotation) return;
  // A null datum stands for the feature itself, here as in SetFeatureCondition.
  BuildConditions(feature_, Options.feature, {ConditionOf(nullptr)});
  if (Is<QORIZEQToleranceWithDRF>(Annotation))
    BuildConditions(datums_, Options.datums, QORIZEQMaterialCondition_var(Annotation)->GetDatumConditions());
  if (Options.tangentPlane)
    AddRow("ZEQLabelTangPlane", AddCheckButton(this, "ZEQTangentPlane", Is<QORIZEQTangentPlane>(Annotation),
                                               [this](bool on) { Attributes.SetInteger("TangentPlane", on); }));

  // A tolerance without the free state interface shows the button unchecked, and OnFreeState then
  // writes nothing.
  int freeState = NoFreeState;
  if (const QORIZEQFreeState_var state = Annotation) state->GetFreeState(&freeState);
  AddRow("FreeStateLabel", AddCheckButton(this, "FreeState", freeState == FreeStateApplies,
                                          std::bind_front(&QORZEQModifiersFrame::OnFreeState, this)));
}

// A modifier that the tolerance carries though it isn't allowed can still be taken off.
void QORZEQModifiersFrame::BuildConditions(Conditions& group, QORZEQApplicability applicability,
                                           const std::vector<int>& carried) {
  // Kept in the group because OnCondition needs it again at each click.
  group.applicability = applicability;
  const bool isAllowed = applicability == QORZEQApplicability::Applicable;
  auto* label = new QORDlgLabel(this, group.label);
  // code - 1 is the index into names and buttons, so the codes have to follow each other from 1.
  // Without noActualSize the loop ends one code earlier and the third button stays null, which
  // OnCondition skips.
  const int lastCode = Options.noActualSize ? QORZEQNoActualSize : QORZEQLeastMaterial;
  for (int code = QORZEQMaximumMaterial; code <= lastCode; ++code) {
    const bool isCarried = std::ranges::count(carried, code);
    QORDlgCheckButton*& button = group.buttons[code - 1];
    // The callback keeps a reference to the group, so a group must live as long as the buttons, as
    // the members feature_ and datums_ do.
    button = AddCheckButton(this, group.names[code - 1], isCarried,
                            [this, &group, code](bool checked) { OnCondition(group, code, checked); });
    Enable({button}, isAllowed || isCarried);
  }
  SetHorizontalAttachment(rows_++, 0, {label, group.buttons[0], group.buttons[1], group.buttons[2]});

  auto* explanation = new QORDlgLabel(this, group.applicabilityLabel);
  // The value of the applicability picks the ending: 1 gives "DatumLabelAppSND" for the datums. A
  // new applicability needs an ending at its own place in the table.
  const std::string key = host::Concat(group.applicabilityLabel, ApplicabilityKeys[static_cast<int>(applicability)]);
  if (QORUnicodeString text; SUCCEEDED(GetResourceValueFromKey(key.c_str(), text))) explanation->SetTitle(text);
  SetHorizontalAttachment(rows_++, 0, {explanation});
  Enable({label, explanation}, isAllowed);
}

void QORZEQModifiersFrame::AddRow(const char* label, QORDlgCheckButton* button) {
  SetHorizontalAttachment(rows_++, 0, {new QORDlgLabel(this, label), button});
}

void QORZEQModifiersFrame::OnCondition(Conditions& group, int code, bool checked) {
  for (QORDlgCheckButton* button : group.buttons) {
    if (!button) continue;
    button->SetState(QORDlgCheckedIf(checked && button == group.buttons[code - 1]));
    // A modifier that isn't applicable can be taken off but not put back: once unchecked, its
    // button turns insensitive.
    Enable({button}, button->IsChecked() || group.applicability == QORZEQApplicability::Applicable);
  }
  (this->*group.write)(checked ? code : QORZEQNoMaterialCondition);
}

void QORZEQModifiersFrame::SetFeatureCondition(int code) {
  if (const QORIZEQMaterialCondition_var material = Annotation) material->SetMaterialCondition(nullptr, code);
}

void QORZEQModifiersFrame::SetDatumCondition(int code) {
  const QORIZEQMaterialCondition_var material = Annotation;
  if (!material) return;
  // Clearing comes before CollectDatums, which reads the conditions again. A datum that merely
  // carried a modifier, without accepting one, is thus no longer collected and doesn't get the new
  // code.
  material->SetMaterialCondition(nullptr, ClearDatums);
  for (const QORIZEQ_var& datum : CollectDatums()) material->SetMaterialCondition(datum, code);
}

void QORZEQModifiersFrame::OnFreeState(bool checked) {
  if (const QORIZEQFreeState_var state = Annotation) state->SetFreeState(checked ? FreeStateApplies : NoFreeState);
}

int QORZEQModifiersFrame::ConditionOf(QORIZEQ* datumOrNull) const {
  int code = QORZEQNoMaterialCondition;
  if (const QORIZEQMaterialCondition_var material = Annotation) material->GetMaterialCondition(datumOrNull, &code);
  return code;
}

// The datums of the reference frame that can take a modifier, or have one.
std::vector<QORIZEQ_var> QORZEQModifiersFrame::CollectDatums() const {
  const QORIZEQToleranceKind_var kind = Annotation;
  const QORIZEQReferenceFrame_var frame = Ask(Annotation, &QORIZEQAssociatedRefFrame::GetReferenceFrame);
  std::vector<QORIZEQ_var> datums;
  for (const QORIZEQ_var datum : ItemsOf(Ask(frame, &QORIZEQReferenceFrame::GetDatumList)))
    if (kind->IsDatumModifierAccepted(datum) || ConditionOf(datum) != QORZEQNoMaterialCondition)
      datums.push_back(datum);
  return datums;
}

QOR_CLASS(QORZEQModifiersFrame, QORZEQToleranceEditFrame)
