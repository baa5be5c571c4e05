/*
 * Edits the projected zone and the shifted profile of a tolerance, each built only if the options
 * have it. The check buttons write attributes of the annotation, while sketch_ draws and deletes
 * the zone's geometry in the view. As long as the annotation has no length attribute, both length
 * editors work on a temporary parameter; switching the zone on replaces them with editors of the
 * real lengths. The shifted profile is a picture held by shiftedProfile_, which is hidden and
 * built again after a change.
 */
#include "QORZEQProjTolZoneFrame.h"

#include "QORZEQMessageBoxes.h"
#include "QORZEQTolFrame.h"
#include "annotation/Set.h"
#include "annotation/ToleranceZones.h"
#include "component/Registration.h"
#include "dialog/Windows.h"
#include "services/LeaderServices.h"
#include "services/WhereSeen.h"
#include "visual/Pictures.h"

namespace {

constexpr const char* Catalogue = "QORZEQProjTolZoneFrame";
constexpr const char *LengthEditor = "ProjTolZoneLengh1", *PositionEditor = "ProjTolZoneLengh2";
constexpr double PlaceholderLength = 0.02;

QORIZEQSetServices_var SetOf(QORIZEQ* annotation) { return Ask(annotation, &QORIZEQ::GetSet); }

}  // namespace

QORZEQProjTolZoneFrame::QORZEQProjTolZoneFrame(QORDialog* parent, const QORString& name, QORIZEQ* annotation, int style)
    : QORZEQToleranceEditFrame(parent, name, annotation, style), sketch_(annotation) {
  if (Options.projectedZone) BuildProjectedZone();
  if (Options.shiftedProfile) BuildShiftedProfile();
}

// The temporary parameter is made through the feature's container, and it would stay behind if the
// dialog closed without the zone having been switched on.
QORZEQProjTolZoneFrame::~QORZEQProjTolZoneFrame() { RemovePlaceholders(); }

// The projected zone

void QORZEQProjTolZoneFrame::BuildProjectedZone() {
  auto* label = new QORDlgLabel(this, "ZEQLabel");
  projected_ = AddCheckButton(this, "ZEQProjectedButton", Attributes.GetBoolean("ProjTolZone"),
                              std::bind_front(&QORZEQProjTolZoneFrame::OnProjectedZone, this));
  SetHorizontalAttachment(0, 0, {label, projected_});
  SetHorizontalAttachment(1, 0, {new QORDlgLabel(this, "ZEQLabelLength")});
  positionFrame_ = new QORDlgFrame(this, "FrameTemp", BorderedStyle);
  SetHorizontalAttachment(2, 0, {positionFrame_});
  positionFrame_->SetHorizontalAttachment(0, 0, {new QORDlgLabel(positionFrame_, "pZEQLabelPos")});
  reference_ = new QORZEQTolZoneFrame(positionFrame_, "ProjectedDirection", Annotation, BareStyle);
  positionFrame_->SetHorizontalAttachment(1, 0, {reference_});

  QORDlgPushButton* clear = reference_->GetCheckSelectionButton();
  AddAnalyseNotificationCB(clear, clear->GetPushBActivateNotification(), [this](auto...) { ClearReference(); });
  // Asks for the length and not for the "ProjTolZone" flag, since a zone that was switched off
  // again still has its lengths. Either branch sets length_ and position_, which the lines below
  // attach.
  Attributes.Has("ProjZoneLength1") ? BuildLengthEditors() : BuildPlaceholders();
  SetHorizontalAttachment(1, 0, {length_});
  positionFrame_->SetHorizontalAttachment(0, 0, {position_});
  UpdateSensitivities();
}

void QORZEQProjTolZoneFrame::BuildPlaceholders() {
  const QORISpecObject_var feature = Annotation;
  if (const QORIVbeParmFactory_var factory = feature->GetFeatContainer())
    factory->CreateLength("VbeTemp", PlaceholderLength, placeholder_.Out());
  // One parameter serves both editors, as they are insensitive while the zone is off.
  length_ = new QORVbeParamFrame(this, LengthEditor, placeholder_, QORVbeWithSpinner);
  position_ = new QORVbeParamFrame(positionFrame_, PositionEditor, placeholder_, QORVbeWithSpinner);
}

void QORZEQProjTolZoneFrame::RemovePlaceholders() {
  // The member is emptied before the removal, so a second call does nothing, such as the
  // destructor's after OnProjectedZone.
  if (const LifeCycleObject_var placeholder = std::exchange(placeholder_, nullptr)) placeholder->remove();
}

void QORZEQProjTolZoneFrame::BuildLengthEditors() {
  const auto redraw = [this] { sketch_.Draw(); };
  // A length starts at 0, but a position may be negative: the zone then begins behind the origin,
  // against its direction.
  length_ = AddLengthEditor(this, LengthEditor, "ProjZoneLength1", 0, QORMathInfinite, redraw);
  position_ =
      AddLengthEditor(positionFrame_, PositionEditor, "ProjZoneLength2", -QORMathInfinite, QORMathInfinite, redraw);
}

void QORZEQProjTolZoneFrame::OnProjectedZone(bool on) {
  // Refused before anything is written, so only the button has to be put back.
  if (on && !sketch_.FitsView()) {
    QORZEQWarn("BadPlane", Catalogue, "ZEQProjTolZoneFrame.BadPlane");
    return projected_->SetState(QORDlgUncheck);
  }
  if (on) {
    // The set prepares the annotation first, because the new editors are bound to
    // "ProjZoneLength1" and "ProjZoneLength2".
    SetOf(Annotation)->PrepareProjectedZone(Annotation);
    if (placeholder_) {
      // The old editors refer to the temporary parameter, so they are told to go before it is
      // removed. BuildLengthEditors then overwrites both pointers.
      for (QORVbeParamFrame* editor : {length_, position_}) editor->RequestDelayedDestruction();
      RemovePlaceholders();
      BuildLengthEditors();
    }
  } else {
    // Takes away the reference and the drawn geometry; the lengths stay with the annotation for
    // the next time.
    ClearReference();
  }
  // Draw isn't called here, as it needs a reference plane. SetReferencePlane calls it once there
  // is one.
  Attributes.SetBoolean("ProjTolZone", on);
  UpdateSensitivities();
}

void QORZEQProjTolZoneFrame::SetReferencePlane() {
  // Without the deletion Draw would find the zone whole and just move it, instead of building it
  // anew.
  sketch_.DeleteZoneGeometry();
  sketch_.Draw();
  SendGenerateVisu();
}

void QORZEQProjTolZoneFrame::ClearReference() {
  sketch_.DeleteZoneGeometry();
  reference_->ResetDirection("ProjTolZoneReference");
  reference_->ShowSelectionText();
}

void QORZEQProjTolZoneFrame::UpdateSensitivities() {
  Enable({length_, position_}, projected_->IsChecked());
  reference_->SetSensitivity(QORDlgEnabledIf(projected_->IsChecked()));
}

HRESULT QORZEQProjTolZoneFrame::AddElementToDimension(QORIZEQ* dimension, const QORISpecObject_var& element) {
  const QORIZEQList_var elements = Ask(dimension, &QORIZEQDimensionElements::GetElements);
  if (!elements || !element) return E_FAIL;
  // The longer list is written back with SetElements, so nothing depends on whether appending
  // alone reaches the dimension.
  elements->Append(element);
  return QORIZEQDimensionElements_var(dimension)->SetElements(elements);
}

// The shifted profile

void QORZEQProjTolZoneFrame::BuildShiftedProfile() {
  auto* frame = new QORDlgFrame(this, "FrameShifted", BorderedStyle);
  frame->SetHorizontalAttachment(0, 0,
                                 {new QORDlgLabel(frame, "ZEQLabelShifted"),
                                  AddCheckButton(frame, "ZEQShiftedButton", Attributes.GetBoolean("ShiftedProf"),
                                                 std::bind_front(&QORZEQProjTolZoneFrame::OnShiftedProfile, this))});
  // Comes before the offset's frame, which works on the annotation's "Prof" attributes.
  SetOf(Annotation)->PrepareShiftedProfile(Annotation);
  auto* offset =
      new QORZEQTolFrame(frame, "Tolerance", Annotation, "ProfNumValue", "ProfTabValue", "ProfTolValueType", BareStyle);
  frame->SetHorizontalAttachment(1, 0, {offset_ = offset});
  AddAnalyseNotificationCB(offset, offset->GetGenerateVisuNotif(), [this](auto...) {
    ShowShiftedRepresentation();
    SendGenerateVisu();
  });
  // Called once by hand, after offset_ is set, to bring the sensitivity and the picture in line
  // with the stored flag.
  OnShiftedProfile(Attributes.GetBoolean("ShiftedProf"));
}

void QORZEQProjTolZoneFrame::OnShiftedProfile(bool on) {
  Attributes.SetBoolean("ShiftedProf", on);
  Enable({offset_}, on);
  ShowShiftedRepresentation();
}

void QORZEQProjTolZoneFrame::ShowShiftedRepresentation() {
  // Hidden first, so that no old picture remains when one of the conditions below ends the method.
  shiftedProfile_.Hide();
  const auto pictures = QORService<QORIZEQLeaderServices>();
  QOR3DRep_var picture;
  if (!Is<QORIZEQProfileShift>(Annotation) || !pictures ||
      FAILED(pictures->BuildShiftedProfile(Annotation, picture.Out())))
    return;
  shiftedProfile_.Show(picture, QORPlacementWhereSeen(Annotation));
}

QOR_CLASS(QORZEQProjTolZoneFrame, QORZEQToleranceEditFrame)
