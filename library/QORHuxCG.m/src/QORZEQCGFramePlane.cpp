/*
 * Builds the controls for each way of constructing a plane, shows those that fit the chosen method
 * and type, and writes edits to the plane's attributes. ShowMethod picks the method, SetPlaneCG
 * then binds the editors to the plane's parameters, and ShowParts derives all visibility from
 * method_ and type_. Each edit ends in UpdateFeatures. A new value or reference that turns a valid
 * plane into an invalid one is refused.
 */
#include "QORZEQCGFramePlane.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "QORZEQCGToolbox.h"
#include "command/Application.h"
#include "component/Errors.h"
#include "component/Registration.h"
#include "model/Attempt.h"

using QORZEQCGToolbox::IsValid;

namespace {

constexpr int PlaneFrameStyle = 0x80000;
constexpr int StretchingStyle = 0x40000;
constexpr int PlaneAttachment = 1;

// One picture for each pair of method and type. Only the cone has types; the other rows keep
// QORNoConePlane, which is also what ShowMethod sets for them, so both parts can be compared in
// ShowParts.
constexpr struct {
  const char *label, *icon;
  QORConstructionCode method;
  QORConePlaneType type = QORNoConePlane;
} Images[] = {
    {"QORZEQConeImgPlaneCG", "F_ConePlaneRefPlaneCG", QORConePlane, QOROffsetFromPlane},
    {"QORZEQConeImgPlaneCG", "F_ConePlaneRefPlanesCG", QORConePlane, QORBetweenTwoPlanes},
    {"QORZEQConeImgPlaneCG", "F_ConePlaneRefDiameterCG", QORConePlane, QORCircleDiameter},
    {"QORZEQTorusImgPlaneCG", "F_TorusPlaneCG", QORTorusPlane},
    {"QORZEQElementsImgPlaneCG", "F_ElementsPlaneCG", QORElementsPlane},
    {"QORZEQMedianImgPlaneCG", "F_MedianPlaneCG", QORMedianPlane},
    {"QORZEQIntersectImgPlaneCG", "F_PlaneLineIntersectPlaneCG", QORPlaneLinePlane},
};

// A label, and below it the field.
QORZEQCGFrameSelect* AddReferenceField(QORDlgFrame* parent, const char* label, const char* name) {
  auto* title = new QORDlgLabel(parent, label);
  auto* field = new QORZEQCGFrameSelect(parent, name, PlaneFrameStyle);
  parent->SetVerticalAttachment(0, PlaneAttachment, {title, field});
  return field;
}

}  // namespace

QORZEQCGFramePlane::QORZEQCGFramePlane(QORDialog* parent, const char* name, QORITTRS* ttrs, int style)
    : QORDlgFrame(parent, name, style) {
  const QORISpecObject_var feature = ttrs;
  // The temporary parameters give the editors something to be bound to while there is no plane.
  // They come from the container of the TTRS, so without one they stay null.
  if (const QORIVbeParmFactory_var factory = feature ? feature->GetFeatContainer() : nullptr) {
    factory->CreateLength("VbeTemp", 0, temporaryLength_.Out());
    factory->CreateAngle("VbeTemp", 0, temporaryAngle_.Out());
  }
  // Inside a constructor a virtual call would not reach a derived class anyway; the qualified name
  // makes that plain.
  QORZEQCGFramePlane::Build();
}

QORZEQCGFramePlane::~QORZEQCGFramePlane() {
  // The temporary parameters were made in the document's container, so letting go of the pointers
  // is not enough: they have to be removed from it.
  for (const LifeCycleObject_var temporary : {temporaryLength_, temporaryAngle_})
    if (temporary) temporary->remove();
}

void QORZEQCGFramePlane::Build() {
  auto* global = new QORDlgFrame(this, "QORZEQGlobalFrmPlaneCG", StretchingStyle);
  auto* controls = new QORDlgFrame(global, "QORZEQCtrlFrmPlaneCG", PlaneFrameStyle);
  Attach4Sides(global);
  controls->SetGridConstraints(0, 1, 1, 1, PlaneAttachment);

  typeCombo_ = new QORDlgCombo(controls, "QORZEQCGTypeComboPlaneCG", StretchingStyle);
  controls->Attach4Sides(typeCombo_);
  FillTypeCombo();
  AddAnalyseNotificationCB(typeCombo_, typeCombo_->GetComboSelectNotification(), [this](auto...) { OnTypeSelected(); });

  BuildOffsetFrame(controls);
  BuildTwoPlanesFrame(controls);
  BuildDiameterFrame(controls);
  angleFrame_ = new QORDlgFrame(controls, "QORZEQAngleFrmPlaneCG", PlaneFrameStyle);
  AddEditor(angleFrame_, 0, "QORZEQAngleLabelPlaneCG", angle_);
  // All four share one cell of the grid. That works because ShowParts shows at most one of them:
  // the angle belongs to a method without types.
  for (QORDlgFrame* inputs : {typeFrames_[0], typeFrames_[1], typeFrames_[2], angleFrame_})
    inputs->SetGridConstraints(1, 0, 1, 1, PlaneAttachment);

  // Filled in the order of Images, since ShowParts uses one index for both.
  for (const auto& image : Images) {
    images_.emplace_back(new QORDlgLabel(global, image.label))->SetIconName(image.icon);
    global->Attach4Sides(images_.back());
  }
  // Needs the editors and the reference fields, so it comes after they are built.
  SetPlaneCG(nullptr);
  ShowParts();
}

void QORZEQCGFramePlane::FillTypeCombo() {
  // The index of a line is cast to a QORConePlaneType in OnTypeSelected, so the order must be that
  // of the enumeration. A key without a resource is shown itself.
  for (const char* key : {"OffsetFromPlane", "BetweenTwoPlanes", "CircleDiameter"})
    typeCombo_->SetLine(FindResource(key).value_or(key));
  typeCombo_->SetSelect(QORCircleDiameter);
}

void QORZEQCGFramePlane::BuildOffsetFrame(QORDlgFrame* parent) {
  auto* frame = typeFrames_[QOROffsetFromPlane] =
      new QORDlgFrame(parent, "QORZEQOffsetFromPlaneFrmPlaneCG", PlaneFrameStyle);
  reference_ = AddReferenceField(frame, "QORZEQRefLabelPlaneCG", "QORZEQRefEditPlaneCG");
  AddEditor(frame, 2, "QORZEQOffsetLabelPlaneCG", offset_);
  auto* reverse = new QORDlgPushButton(frame, "QORZEQRevDirButtonPlaneCG", StretchingStyle);
  frame->SetVerticalAttachment(0, PlaneAttachment, {reverse});
  AddAnalyseNotificationCB(reverse, reverse->GetPushBActivateNotification(), [this](auto...) { OnReverseDirection(); });
}

void QORZEQCGFramePlane::BuildTwoPlanesFrame(QORDlgFrame* parent) {
  auto* frame = typeFrames_[QORBetweenTwoPlanes] =
      new QORDlgFrame(parent, "QORZEQBetweenTwoPlanesFrmPlaneCG", PlaneFrameStyle);
  firstReference_ = AddReferenceField(frame, "QORZEQFirstRefLabelPlaneCG", "QORZEQFirstRefEditPlaneCG");
  secondReference_ = AddReferenceField(frame, "QORZEQSecondRefLabelPlaneCG", "QORZEQSecondRefEditPlaneCG");
}

void QORZEQCGFramePlane::BuildDiameterFrame(QORDlgFrame* parent) {
  auto* frame = typeFrames_[QORCircleDiameter] = new QORDlgFrame(parent, "QORZEQCircleDiamFrmPlaneCG", PlaneFrameStyle);
  AddEditor(frame, 0, "QORZEQUpDiamRefLabelPlaneCG", upDiameter_);
  AddEditor(frame, 1, "QORZEQDownDiamRefLabelPlaneCG", downDiameter_);
  AddEditor(frame, 2, "QORZEQDiamRefLabelPlaneCG", diameter_);
  // These two only display a value. Bind reads this state and then neither sets a range nor
  // subscribes, so it must be set before the first Bind.
  for (const Editor* limit : {&upDiameter_, &downDiameter_})
    if (limit->control) limit->control->SetSensitivity(QORDlgDisable);
}

void QORZEQCGFramePlane::AddEditor(QORDlgFrame* parent, int row, const char* label, Editor& editor) {
  auto* title = new QORDlgLabel(parent, label);
  // Without a factory the control stays null, and Bind skips the editor.
  if (const QORIParameterEditorFactory_var factory = QORApplicationFrame::GetFrame())
    factory->CreateEditor(parent, editor.attribute, &editor.control);
  parent->SetHorizontalAttachment(row, PlaneAttachment, {title, editor.control});
}

// A cone always starts with the circle diameter, whatever its plane holds, so this has to be
// called before SetPlaneCG, which reads the type from the plane. With QORPlaneLinePlane, for
// example, the combo and the three type frames vanish, and the angle and the
// F_PlaneLineIntersectPlaneCG picture appear.
void QORZEQCGFramePlane::ShowMethod(QORConstructionCode code) {
  method_ = code;
  type_ = code == QORConePlane ? QORCircleDiameter : QORNoConePlane;
  ShowParts();
}

void QORZEQCGFramePlane::ShowParts() {
  typeCombo_->SetVisibility(QORDlgShownIf(type_ != QORNoConePlane));
  if (type_ != QORNoConePlane) typeCombo_->SetSelect(type_);
  // The array has QORNoConePlane entries, so with that type no index matches and all the frames
  // are hidden.
  for (std::size_t type = 0; type < typeFrames_.size(); ++type)
    typeFrames_[type]->SetVisibility(QORDlgShownIf(type == type_));
  angleFrame_->SetVisibility(QORDlgShownIf(method_ == QORPlaneLinePlane));
  for (std::size_t each = 0; each < images_.size(); ++each)
    images_[each]->SetVisibility(QORDlgShownIf(Images[each].method == method_ && Images[each].type == type_));
}

HRESULT QORZEQCGFramePlane::SetType(QORConePlaneType type) {
  // Refused when the method has no types, when the new type is none, or when nothing would change.
  if (type_ == QORNoConePlane || type == QORNoConePlane || type == type_) return E_FAIL;
  type_ = type;
  ShowParts();
  QORZEQAttributes(plane_).SetInteger("Type", type);
  return OkIf(plane_);
}

void QORZEQCGFramePlane::SetPlaneCG(QORBaseUnknown* plane) {
  plane_ = plane;
  // A refusal does no harm here: either the type is shown already, or the method has no types.
  if (plane_) SetType(QORConePlaneType(QORZEQAttributes(plane_).GetInteger("Type")));
  for (Editor* length : {&offset_, &upDiameter_, &downDiameter_, &diameter_}) Bind(*length, temporaryLength_);
  Bind(angle_, temporaryAngle_);
  ShowReferences();
}

void QORZEQCGFramePlane::Bind(Editor& editor, QORIVbeParm* standIn) {
  if (!editor.control) return;
  // The subscription belongs to the parameter bound so far, so it is given up before another one
  // takes its place.
  RemoveCallback(editor.control->GetBoundParameter(), std::exchange(editor.subscription, 0));
  const QORIVbeParm_var parameter = QORZEQAttributes(plane_).GetObject(editor.attribute);
  editor.control->BindParameter(parameter ? parameter.Get() : standIn);
  if (!parameter || editor.control->GetSensitivity() == QORDlgDisable) return;

  if (const QORIParmRange_var range = Ask(parameter, &QORIVbeParm::GetRange)) {
    // Values start at 0. The side on which the plane lies is held by the Direction attribute
    // instead.
    range->SetRange(0, QORVbe::True, QORMathInfinite, QORVbe::True);
    range->SetStep(1);
  }
  // Read before the first change, so that OnParameterChanged has a value to go back to.
  parameter->GetReal(&editor.accepted);
  QORIParmEvents_var(parameter)->AddValueChangeCallback(
      this, QOREventSubscriber::Callback([this, &editor](auto...) { OnParameterChanged(editor); }), nullptr,
      &editor.subscription);
}

void QORZEQCGFramePlane::ShowReferences() {
  for (QORZEQCGFrameSelect* field : {reference_, firstReference_, secondReference_}) {
    // The offset field and the first of the two planes share one attribute, so a reference picked
    // for one type also appears in the other.
    const char* attribute = field == secondReference_ ? "SecondReference" : "FirstReference";
    field->SetFromTTRS(QORITTRS_var(QORZEQAttributes(plane_).GetObject(attribute)));
    field->SetSelectorSensitivity(QORDlgEnabledIf(plane_ != nullptr));
  }
}

HRESULT QORZEQCGFramePlane::SetReference(bool isSecond, QORITTRS* ttrs) {
  if (!plane_ || !ttrs) return E_FAIL;
  const bool wasValid = IsValid(plane_);
  QORAttempt attempt;
  QORZEQAttributes(plane_).SetObject(isSecond ? "SecondReference" : "FirstReference", ttrs);
  UpdateFeatures();
  // A plane that was invalid before may stay so. Between two planes, the first reference alone may
  // not be enough, yet it must be kept until the second is picked. Returning here leaves the
  // attempt without KeepIf, which takes the reference back.
  if (wasValid && !IsValid(plane_)) return E_FAIL;
  ShowReferences();
  // ShowReferences highlights each reference that it fills in, so the picked one is highlighted
  // after it.
  QORZEQHighlightOnly({ttrs});
  return attempt.KeepIf(S_OK);
}

HRESULT QORZEQCGFramePlane::UpdateFeatures() {
  if (!plane_) return E_FAIL;
  // The outcome of an update is not looked at: S_OK says that there is a plane, and IsValid tells
  // whether it could be built.
  for (const QORISpecObject_var& feature : {plane_, circle_})
    if (feature) QORXHContext::Run([&] { feature->Update(); });
  return S_OK;
}

void QORZEQCGFramePlane::OnTypeSelected() {
  SetType(QORConePlaneType(typeCombo_->GetSelect()));
  UpdateFeatures();
  // Comes last, so that a listener finds the new type and the updated plane. It is sent even if
  // SetType refused.
  Notify(&typeChanged_);
}

void QORZEQCGFramePlane::OnReverseDirection() {
  const QORZEQAttributes attributes(plane_);
  // 1 becomes -1, and the next click makes it 1 again.
  attributes.SetInteger("Direction", -attributes.GetInteger("Direction"));
  UpdateFeatures();
}

// Writing the former value back comes here again, and so restores the plane.
void QORZEQCGFramePlane::OnParameterChanged(Editor& editor) {
  const QORIVbeParm_var parameter = editor.control->GetBoundParameter();
  const bool wasValid = IsValid(plane_);
  UpdateFeatures();
  // Say 10 was accepted and 50 makes the plane invalid: 10 is written back, and this method runs
  // again. The plane is invalid at that moment, so wasValid is false and the other branch reads 10
  // as the accepted value. That ends the recursion.
  if (wasValid && !IsValid(plane_))
    parameter->SetReal(editor.accepted);
  else
    parameter->GetReal(&editor.accepted);
}

QOR_CLASS(QORZEQCGFramePlane, QORDlgFrame)
