/*
 * Builds the dialog of a datum from top to bottom: label, direction, targets and, for a new datum,
 * the options for reference frames. Edits to the label go straight to the datum's parameter, whose
 * change event redraws the annotation and refills the target list. The direction part shows what
 * the datum holds at that moment, and ties the OK button to it. The options only show their saved
 * starting state; their buttons are handed out through getters.
 */
#include "QORZEQDatumAndTargetWind.h"

#include <algorithm>

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "QORZEQLabels.h"
#include "QORZEQMessageBoxes.h"
#include "QORZEQTolZoneFrame.h"
#include "annotation/Set.h"
#include "command/Application.h"
#include "component/Registration.h"
#include "component/Settings.h"
#include "dialog/ParameterEditor.h"

namespace {

constexpr const char* DatumWindow = "QORZEQDatumAndTargetWind";
constexpr int WindowStyle = 0x1040C00, FrameStyle = 0xC0000;
constexpr int LabelWidth = 4, VisibleTargets = 4;

bool IsCapital(QORUnicodeChar character) { return character.IsAlphabetic() && character.IsUppercase(); }

QORDlgCheckButton* BuildOption(QORDialog& parent, const char* name, const char* setting) {
  int isOn = 0;
  if (const auto* settings = QORSettingRepository::GetRepository(QORZEQDatumAndTargetWind::Repository))
    settings->ReadSetting(setting, &isOn);
  auto* button = new QORDlgCheckButton(&parent, name);
  button->SetState(QORDlgCheckedIf(isOn));
  return button;
}

}  // namespace

QORZEQDatumAndTargetWind::QORZEQDatumAndTargetWind(QORIZEQDatum* datum, bool isNew)
    : QORDlgDialog(QORMainWindow(), DatumWindow, WindowStyle), datum_(datum) {
  auto* main = new QORDlgFrame(this, "FrameMain", FrameStyle);
  QORDlgFrame* label = BuildLabel(*main);
  BuildDirection(*main, isNew);
  targets_ = new QORZEQFrameWind(main, "FrameMainTarget", QORZEQFrameWind::Targets, 1, 0, VisibleTargets, 0);
  // direction_ is null when BuildDirection returned early, and an existing datum has no options,
  // so both places in the list can be null.
  main->SetVerticalAttachment(0, 0, {label, direction_, targets_, isNew ? BuildOptions(*main) : nullptr});
  Attach4Sides(main);
  RefreshTargetList();
}

// The label

QORDlgFrame* QORZEQDatumAndTargetWind::BuildLabel(QORDialog& parent) {
  auto* frame = new QORDlgFrame(&parent, "FrameDatum", FrameStyle);
  auto* title = new QORDlgLabel(frame, "LabelDatum");
  const QORIVbeParm_var label = QORZEQAttributes(datum_).GetObject("LabelBloc");
  auto* editor = new QORVbeParamFrame(frame, "EditorLabel", label);
  editor->SetVisibleTextWidth(LabelWidth);
  frame->SetHorizontalAttachment(0, 0, {title, editor});
  AddCallback(label, QORIParmEvents::ValueChange, [this](auto...) { OnLabelModified(); });
  return frame;
}

// The label stays as it was typed; the rule report has the last word.
void QORZEQDatumAndTargetWind::OnLabelModified() {
  // A digit or a small letter triggers the warning, so A1 does; an empty label passes, as all_of
  // holds for it.
  if (!std::ranges::all_of(QORZEQLabelOf(datum_).Wide(), IsCapital))
    QORZEQWarn("NoCapitalLetter", DatumWindow, "NoCapitalLetter");
  QORZEQRedraw(datum_);
  RefreshTargetList();
}

// The direction

void QORZEQDatumAndTargetWind::BuildDirection(QORDialog& parent, bool isNew) {
  int isNeeded = 0;
  if (mode_) mode_->GetDirectionFlag(&isNeeded);
  // A direction that is already stored keeps its field even if the mode does not ask for one.
  if (!isNeeded && !IsDirectionDefined()) return;

  direction_ = new QORZEQTolZoneFrame(&parent, "DatumDirection", QORIZEQ_var(datum_), 0);
  direction_->SetSensitivity(QORDlgEnable);
  // An existing datum that needs a direction but has none isn't shown yet, so OK isn't disabled at
  // this point.
  if (isNew || IsDirectionDefined()) ShowDirection();
}

bool QORZEQDatumAndTargetWind::IsDirectionDefined() const { return Ask(mode_, &QORIZEQDatumMode::GetDirection); }

void QORZEQDatumAndTargetWind::ShowDirection() {
  const QORITTRS_var direction = Ask(mode_, &QORIZEQDatumMode::GetDirection);
  if (direction)
    direction_->HighlightElements(direction);
  else
    direction_->ShowSelectionText();
  direction_->GetCheckSelectionButton()->SetSensitivity(QORDlgEnabledIf(direction));
  SetOKSensitivity(QORDlgEnabledIf(direction));
}

void QORZEQDatumAndTargetWind::ClearDirection() {
  datum_->SetDirection(nullptr);
  QORZEQHighlightOnly({});
  // Runs after the direction is gone, so it finds none, shows the selection text and disables both
  // the check button and OK.
  ShowDirection();
}

void QORZEQDatumAndTargetWind::ShowPrismOrCompDatumWarning() {
  QORZEQWarn("PrismOrCompDatumTitle", DatumWindow, "PrismOrCompDatum");
}

// Targets and reference frames

void QORZEQDatumAndTargetWind::RefreshTargetList() {
  const QORIZEQList_var targets = Ask(datum_, &QORIZEQDatum::GetTargetList);
  int takesTargets = 0;
  if (mode_) mode_->GetTargetFlag(&takesTargets);
  targets_->SetList(targets);
  // The first button stays usable for a datum whose mode takes no targets as long as it still has
  // some.
  targets_->SetButtonsSensitivity(takesTargets || !ItemsOf(targets).empty(), 0, 0, 0);
}

QORDlgFrame* QORZEQDatumAndTargetWind::BuildOptions(QORDialog& parent) {
  auto* frame = new QORDlgFrame(&parent, "ZEQFrameDatumDRF");
  simpleDRF_ = BuildOption(*frame, "SimpleDRF", SimpleDRFSetting);
  // With three boxes to a frame, a set of 3 or 6 datums gets this option and one of 4 does not;
  // systemDRF_ then stays null.
  if (GetSetDatums().size() % std::tuple_size_v<QORZEQBoxes> == 0)
    systemDRF_ = BuildOption(*frame, "SystemeDRF", SystemDRFSetting);
  frame->SetVerticalAttachment(0, 0, {simpleDRF_, systemDRF_});
  return frame;
}

std::vector<QORBaseUnknown_var> QORZEQDatumAndTargetWind::GetSetDatums() const {
  return ItemsOf(Ask(Ask(datum_, &QORIZEQ::GetSet), &QORIXOVSet::GetDatumList));
}

QOR_CLASS(QORZEQDatumAndTargetWind, QORDlgDialog)
