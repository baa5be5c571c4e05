/*
 * Shows a check button for each kind of geometry that a TTRS allows or already carries, and
 * creates or deletes the geometry when the button is toggled. Build records what exists, adds what
 * could be built and then lays out the rows, which depend on both. Each Kind ties together a
 * button, its possible construction codes and the present geometry. Changes go through Create and
 * Delete, which notify the father first, and UpdateVisibility then sets the ticks from the
 * geometry that is really there.
 */
#include "QORZEQWndCGCreation.h"

#include <algorithm>

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "QORZEQCGImageFrames.h"
#include "QORZEQCGToolbox.h"
#include "command/Application.h"
#include "command/Editor.h"
#include "component/Errors.h"
#include "component/Registration.h"
#include "model/Attempt.h"
#include "services/SetAccess.h"
#include "services/TTRSServices.h"

namespace {

constexpr int CreationStyle = 0x1440C00;
constexpr int CreationFrameStyle = 0x80000;
constexpr int CreationAttachment = 1;

QORITTRS_var GetReferencedTTRS(QORBaseUnknown* cylinder) {
  return QORZEQAttributes(cylinder).GetObject("ReferencedTTRS");
}

// The set that the TTRS serves, which need not be the one in work. It is made when there is none.
QORIXOVSet_var SetOf(QORITTRS* ttrs) {
  const auto supports = QORService<QORIZEQTTRSServices>();
  const auto sets = QORService<QORIXOVSetAccess>();
  QORIProduct_var product;
  QORIXOVSet_var set;
  // The set stays empty when a service is missing or the TTRS has no product, and CreateGeometry
  // is then called without one.
  if (supports && sets && SUCCEEDED(supports->GetProduct(ttrs, product.Out())))
    sets->GetSetOfProduct(product, QORIXOVSetAccess::FindOrMake, set.Out(), nullptr);
  return set;
}

}  // namespace

QORZEQWndCGCreation::QORZEQWndCGCreation(QORITTRS* ttrs, QORITTRS* referenceTTRS, QORBaseUnknown* edited)
    : QORDlgDialog(QORMainWindow(), "QORZEQWndCGCreation", CreationStyle),
      ttrs_(ttrs),
      referenceTTRS_(referenceTTRS),
      edited_(edited) {}

void QORZEQWndCGCreation::Build() {
  InitFromExistingCG();
  ReadAvailability();
  mainFrame_ = new QORDlgFrame(this, "QORZEQGlFrmCGCreation", CreationFrameStyle);
  Attach4Sides(mainFrame_);
  LayoutPointAndAxis();
  LayoutCircle();
  LayoutPlanes();
  LayoutCylinders();
  LayoutThreadAndNone();
  UpdateVisibility();
  QORZEQHighlightOnly({ttrs_});
}

void QORZEQWndCGCreation::InitFromExistingCG() {
  // Without the factory nothing is recorded, and Create makes nothing either.
  if (!factory_) return;
  // An edited geometry that stores its reference overrides the one passed in. This comes before
  // the loop because Record compares reference cylinders with it.
  if (const QORITTRS_var referenced = GetReferencedTTRS(edited_)) referenceTTRS_ = referenced;
  for (const QORIZEQTTRSComponent_var& geometry : factory_->GetGeometryOn(ttrs_)) Record(geometry);
  // An axis is built on the cylinder's own TTRS and not on ttrs_, so the loop above does not find
  // it. The cylinders must be recorded before their axes can be looked up.
  cylinderAxis_.geometry = FindAxisCG(cylinder_);
  refCylinderAxis_.geometry = FindAxisCG(refCylinder_);
}

// What exists is offered even when the TTRS no longer allows it; else it could not be taken away.
void QORZEQWndCGCreation::Record(const QORIZEQTTRSComponent_var& geometry) {
  const QORConstructionCode code = geometry->GetTypeCode();
  // A TTRS can carry reference cylinders for several references; the dialog deals with the one for
  // its own.
  if (code == QORReferenceCylinder && GetReferencedTTRS(geometry) != referenceTTRS_) return;
  // The same code can fill either plane row. It counts as the second plane where the TTRS could
  // also build a QORElementsPlane, and as the main plane elsewhere.
  const bool isSecondPlane = code == QORPlaneLinePlane && QORITTRSCGCapability_var(ttrs_)->CanBuild(QORElementsPlane);
  available_.insert(code);
  for (Kind* kind : {&point_, &axis_, isSecondPlane ? &secondPlane_ : &plane_, &circle_, &intersectionCircle_,
                     &cylinder_, &refCylinder_, &thread_})
    if (std::ranges::count(kind->codes, code)) kind->geometry = geometry;
}

QORIZEQTTRSComponent_var QORZEQWndCGCreation::FindAxisCG(const Kind& cylinder) const {
  // InitFromExistingCG has already tested factory_ when it calls this.
  for (const QORIZEQTTRSComponent_var& geometry : factory_->GetGeometryOn(OwnTTRSOf(cylinder.geometry)))
    if (geometry->GetTypeCode() == QORCylinderLine) return geometry;
  return nullptr;
}

void QORZEQWndCGCreation::ReadAvailability() {
  const QORITTRSCGCapability_var capability = ttrs_;
  for (const Kind* kind :
       {&point_, &axis_, &plane_, &circle_, &intersectionCircle_, &cylinder_, &refCylinder_, &thread_})
    for (const QORConstructionCode code : kind->codes)
      if (capability->CanBuild(code, referenceTTRS_)) available_.insert(code);
}

QORConstructionCode QORZEQWndCGCreation::ChooseCode(const Kind& kind) const {
  // Existing geometry decides for itself. Otherwise the first available code wins, so the order in
  // codes is an order of preference: where two are available, the one listed earlier is built.
  if (kind.geometry) return kind.geometry->GetTypeCode();
  const auto found = std::ranges::find_if(kind.codes, [&](auto code) { return available_.contains(code); });
  return found == kind.codes.end() ? QORNoConstruction : *found;
}

void QORZEQWndCGCreation::LayoutPointAndAxis() {
  auto* point = new QORZEQCGFramePoint(mainFrame_);
  auto* line = new QORZEQCGFrameLine(mainFrame_);
  for (const Kind* kind : {&point_, &axis_}) {
    // A kind without a code falls to the default and leaves its frame without a picture, which
    // does not show, as AttachRow hides that row.
    switch (ChooseCode(*kind)) {
      case QORConePoint: point->ShowCone(); break;
      case QORPlaneLinePoint: point->ShowIntersect(); break;
      case QORCirclePoint: point->ShowCircle(); break;
      case QORSpherePoint: point->ShowSphere(); break;
      case QORTorusPoint: point->ShowTorus(); break;
      case QORCylinderLine: line->ShowCylinder(); break;
      case QORConeLine: line->ShowCone(); break;
      case QORTorusLine: line->ShowTorus(); break;
      case QORRevoluteLine: line->ShowRevolute(); break;
      case QORPlanePlaneLine: line->ShowIntersect(); break;
      default: break;
    }
  }
  AttachRow(ChooseCode(point_) != QORNoConstruction,
            AddButton(mainFrame_, "QORZEQPtCBtnCGCreation", point_, &QORZEQWndCGCreation::OnPointButton), point);
  AttachRow(ChooseCode(axis_) != QORNoConstruction,
            AddButton(mainFrame_, "QORZEQAxCBtnCGCreation", axis_, &QORZEQWndCGCreation::OnAxisButton), line);
}

void QORZEQWndCGCreation::LayoutCircle() {
  auto* circle = new QORZEQCGFrameCircle(mainFrame_);
  // Any variant other than the two named gets the picture of a cone with a plane.
  switch (QORITTRSCGCapability_var(ttrs_)->GetCircleVariant()) {
    case QORITTRSCGCapability::ConeWithCylinder: circle->ShowConeCylinder(); break;
    case QORITTRSCGCapability::ConeWithCone: circle->ShowConeCone(); break;
    default: circle->ShowConePlane();
  }
  auto* button = AddButton(mainFrame_, "QORZEQInterCiCBtnCGCreation", intersectionCircle_,
                           &QORZEQWndCGCreation::OnIntersectionCircleButton);
  AttachRow(available_.contains(QORIntersectionCircle), button, circle);
}

void QORZEQWndCGCreation::LayoutPlanes() {
  // The circle is made from the plane, so its button shares the row; UpdateVisibility decides when
  // it shows.
  auto* buttons = new QORDlgFrame(mainFrame_, "QORZEQPlCiBtnFrmCGCreation", CreationFrameStyle);
  AddButton(buttons, "QORZEQPlCBtnCGCreation", plane_, &QORZEQWndCGCreation::OnPlaneButton);
  AddButton(buttons, "QORZEQCiCBtnCGCreation", circle_, &QORZEQWndCGCreation::OnCircleButton);
  planeFrame_ = new QORZEQCGFramePlane(mainFrame_, "QORZEQPlaneFrmCGCreation", ttrs_, CreationFrameStyle);
  planeFrame_->ShowMethod(ChooseCode(plane_));
  planeFrame_->SetPlaneCG(plane_.geometry);
  // The method chosen in the frame decides whether a circle is offered, so a change of it must
  // refresh the buttons.
  AddAnalyseNotificationCB(planeFrame_, planeFrame_->GetTypeChangeNotification(),
                           [this](auto...) { UpdateVisibility(); });
  AttachRow(ChooseCode(plane_) != QORNoConstruction, buttons, planeFrame_);

  auto* second = new QORDlgFrame(mainFrame_, "QORZEQ2ndPlBtnFrmCGCreation", CreationFrameStyle);
  AddButton(second, "QORZEQ2ndPlCBtnCGCreation", secondPlane_, &QORZEQWndCGCreation::OnSecondPlaneButton);
  secondPlaneFrame_ = new QORZEQCGFramePlane(mainFrame_, "QORZEQ2ndPlaneFrmCGCreation", ttrs_, CreationFrameStyle);
  secondPlaneFrame_->ShowIntersect();
  secondPlaneFrame_->SetPlaneCG(secondPlane_.geometry);
  // The second plane is an alternative to a QORElementsPlane, so its row needs that as the main
  // choice. This matches the test by which Record sorts existing planes.
  AttachRow(ChooseCode(plane_) == QORElementsPlane && available_.contains(QORPlaneLinePlane), second,
            secondPlaneFrame_);
}

void QORZEQWndCGCreation::LayoutCylinders() {
  auto* buttons = new QORDlgFrame(mainFrame_, "QORZEQCyAxBtnFrmCGCreation", CreationFrameStyle);
  AddButton(buttons, "QORZEQCyCBtnCGCreation", cylinder_, &QORZEQWndCGCreation::OnCylinderButton);
  AddButton(buttons, "QORZEQCyAxCBtnCGCreation", cylinderAxis_, &QORZEQWndCGCreation::OnCylinderAxisButton);
  auto* cylinder = new QORZEQCGFrameCylinder(mainFrame_);
  cylinder->Show();
  // The code of the cylinder alone decides about the row; the axis button in it appears once there
  // is a cylinder.
  AttachRow(available_.contains(QORElementsCylinder), buttons, cylinder);

  buttons = new QORDlgFrame(mainFrame_, "QORZEQRefCyAxBtnFrmCGCreation", CreationFrameStyle);
  AddButton(buttons, "QORZEQRefCyCBtnCGCreation", refCylinder_, &QORZEQWndCGCreation::OnRefCylinderButton);
  AddButton(buttons, "QORZEQRefCyAxCBtnCGCreation", refCylinderAxis_, &QORZEQWndCGCreation::OnRefCylinderAxisButton);
  auto* refCylinder = new QORZEQCGFrameRefCylinder(mainFrame_);
  refCylinder->Show();
  AttachRow(available_.contains(QORReferenceCylinder), buttons, refCylinder);
}

void QORZEQWndCGCreation::LayoutThreadAndNone() {
  auto* thread = new QORZEQCGFrameThread(mainFrame_);
  thread->Show();
  AttachRow(available_.contains(QORThreadCylinder),
            AddButton(mainFrame_, "QORZEQThrCBtnCGCreation", thread_, &QORZEQWndCGCreation::OnThreadButton), thread);
  auto* none = new QORZEQCGFrameNone(mainFrame_);
  none->Show();
  // Shown when no other row is, so it has to be attached after all of them.
  AttachRow(rows_ == 0, nullptr, none);
}

QORDlgCheckButton* QORZEQWndCGCreation::AddButton(QORDialog* parent, const char* name, Kind& kind, Handler handler) {
  kind.button = new QORDlgCheckButton(parent, name);
  // A button directly in the main frame gets its place from AttachRow, while one in a frame of its
  // own is attached here.
  if (parent != mainFrame_) parent->SetVerticalAttachment(0, CreationAttachment, {kind.button});
  AddAnalyseNotificationCB(kind.button, kind.button->GetChkBModifyNotification(), [this, handler](auto...) {
    (this->*handler)();
    UpdateVisibility();
  });
  return kind.button;
}

void QORZEQWndCGCreation::AttachRow(bool shown, QORDialog* buttons, QORDialog* method) {
  for (QORDialog* control : {buttons, method}) {
    if (control) control->SetVisibility(QORDlgShownIf(shown));
    // The comparison gives the column, 0 for the buttons and 1 for the method.
    if (control && shown) control->SetGridConstraints(rows_, control == method, 1, 1, CreationAttachment);
  }
  // Adds 1 for a shown row and 0 for a hidden one, so hidden rows leave no gap. If the point is
  // hidden and the axis shown, the axis gets row 0 and the next shown row gets 1.
  rows_ += shown;
}

// The ticks say what exists, so one whose geometry could not be made goes off again.
void QORZEQWndCGCreation::UpdateVisibility() {
  // Each kind in this list must have its button by now, which is why the layout makes buttons for
  // hidden rows as well.
  for (const Kind* kind : {&point_, &axis_, &plane_, &secondPlane_, &circle_, &intersectionCircle_, &cylinder_,
                           &refCylinder_, &thread_, &cylinderAxis_, &refCylinderAxis_})
    kind->button->SetState(QORDlgCheckedIf(kind->geometry != nullptr));
  // A new circle needs a plane that is defined by a circle diameter. An existing circle keeps its
  // button in any case, so that it can be taken away.
  const bool offersCircle = plane_.geometry && planeFrame_->GetType() == QORCircleDiameter;
  circle_.button->SetVisibility(QORDlgShownIf(offersCircle || circle_.geometry));
  cylinderAxis_.button->SetVisibility(QORDlgShownIf(cylinder_.geometry != nullptr));
  refCylinderAxis_.button->SetVisibility(QORDlgShownIf(refCylinder_.geometry != nullptr));
  planeFrame_->SetCircleCG(circle_.geometry);
}

void QORZEQWndCGCreation::Toggle(Kind& kind, QORBaseUnknown* with) {
  // Without geometry, ChooseCode returns the preferred available code, so the picture in the row
  // and what is built agree.
  kind.geometry ? Delete(kind) : Create(kind, ChooseCode(kind), ttrs_, with);
}

// Of the two planes one is there at a time, and the circle goes with it.
void QORZEQWndCGCreation::TogglePlane(Kind& plane, Kind& other) {
  // With the main plane present, a click on the second deletes the circle and the main plane and
  // then creates the second. A click on the plane that is present finds the other one empty, and
  // Toggle deletes it. Both frames are then told, since either may have lost its plane.
  Delete(circle_);
  Delete(other);
  Toggle(plane);
  planeFrame_->SetPlaneCG(plane_.geometry);
  secondPlaneFrame_->SetPlaneCG(secondPlane_.geometry);
}

void QORZEQWndCGCreation::ToggleCylinder(Kind& cylinder, Kind& axis) {
  // The axis stands on the cylinder's own TTRS, so it goes before the cylinder does.
  Delete(axis);
  // The kinds are told apart by address, so callers must pass the member itself and not a copy.
  Toggle(cylinder, &cylinder == &refCylinder_ ? referenceTTRS_ : nullptr);
}

void QORZEQWndCGCreation::ToggleAxisOf(const Kind& cylinder, Kind& axis) {
  // The code is fixed because available_ describes ttrs_, whereas the axis is built on the TTRS of
  // the cylinder.
  axis.geometry ? Delete(axis) : Create(axis, QORCylinderLine, OwnTTRSOf(cylinder.geometry), nullptr);
}

void QORZEQWndCGCreation::Create(Kind& kind, QORConstructionCode code, QORITTRS* on, QORBaseUnknown* with) {
  // Sent before anything is made, so that the command has fixed its TTRS by the time the model
  // changes.
  SendNotification(GetFather(),
                   code == QORConePlane ? static_cast<QORNotification*>(&planeNotification_) : &otherNotification_);
  QORAttempt attempt;
  QORBaseUnknown_var geometry;
  if (factory_) QORXHContext::Run([&] { factory_->CreateGeometry(on, SetOf(on), code, geometry.Out(), with); });
  // The geometry itself is the test of success, not the result of the call. When it is empty the
  // attempt is undone, including a set that SetOf made for it, and the null stored below clears
  // the tick.
  attempt.KeepIf(OkIf(geometry));
  kind.geometry = geometry;
}

void QORZEQWndCGCreation::Delete(Kind& kind) {
  // Lets the toggles call this for a kind that may be empty, without sending a notification for
  // it.
  if (!kind.geometry) return;
  SendNotification(GetFather(), &otherNotification_);
  // The field is cleared before the deletion starts, so the kind does not refer to a geometry that
  // is going away.
  QORZEQCGToolbox::DeleteCG(std::exchange(kind.geometry, nullptr));
  // The selection might still hold the deleted geometry, so it is emptied where there is an
  // editor.
  if (QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor()) editor->GetCSO()->Empty();
}

QOR_CLASS(QORZEQCreateCGPlaneNotif, QORNotification)
QOR_CLASS(QORZEQCreateCGExceptPlaneNotif, QORNotification)
QOR_CLASS(QORZEQWndCGCreation, QORDlgDialog)
