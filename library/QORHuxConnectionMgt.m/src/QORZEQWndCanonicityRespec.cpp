#include "QORZEQWndCanonicityRespec.h"

#include <algorithm>

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQCGToolbox.h"
#include "QORZEQMessageBoxes.h"
#include "QORZEQTTRSGraphServices.h"
#include "command/Application.h"
#include "component/Catalogues.h"
#include "component/Registration.h"
#include "model/Attempt.h"
#include "model/FeatureInterfaces.h"
#include "services/Membership.h"
#include "ttrs/Builders.h"

namespace {

using TypeWnd = QORZEQWndCanonicityRespec;
using Respec = QORITTRSCanonicityRespec;

constexpr const char* TypeWindow = "QORZEQWndCanonicityRespec";
constexpr int TypeWindowStyle = 0x1440C00, TypeFrameStyle = 0xC0000, TypeLabelStyle = 0x100001, ComboStyle = 0x40001;
enum Row { FromGeometryRow, OtherGeometryRow, MathematicsRow, ClassRow, PointRow };

// A null support counts as not linked, so the result of a lookup can be passed without a test.
int LinkStateOf(QORITTRS* ttrs) {
  int state = QORLinkNone;
  if (ttrs) ttrs->GetLinkState(state);
  return state;
}

}  // namespace

TypeWnd::QORZEQWndCanonicityRespec(QORIZEQ* annotation)
    : QORDlgDialog(QORMainWindow(), TypeWindow, TypeWindowStyle),
      annotation_(annotation),
      initial_(QORZEQSupportOf(annotation)),
      ttrs_(initial_) {}

void TypeWnd::Build() {
  // Show makes the same call for a support that takes this one's place, so the point frame is only
  // given supports that have been prepared.
  Factory()->PrepareRespecification(ttrs_, false);
  auto* all = QORDlgAt(0, 0, new QORDlgFrame(this, "QORZEQGlobalFrameRespec"));
  fromGeometry_ = AddModeButton(all, "QORZEQFromGeomRespec", FromGeometryRow, Respec::FromGeometry);
  otherGeometry_ = AddModeButton(all, "QORZEQRedefGeomRespec", OtherGeometryRow, Respec::OtherGeometry);
  byMathematics_ = AddModeButton(all, "QORZEQRedefMathRespec", MathematicsRow, Respec::ByMathematics);
  BuildClassFrame(all);
  // Has to follow BuildClassFrame, which makes the combo and the editor handed over here; before
  // that both pointers are null.
  pointFrame_ = QORDlgAt(PointRow, 0, new QORZEQFramePoint(all, ttrs_, classCombo_, canonicityField_));
  InitFromTTRS();
  AddAnalyseNotificationCB(this, GetDiaOKNotification(), &TypeWnd::OnOK);
}

QORDlgRadioButton* TypeWnd::AddModeButton(QORDialog* parent, const char* name, int row, int mode) {
  auto* button = QORDlgAt(row, 0, new QORDlgRadioButton(parent, name));
  // Only a button that is now checked acts, so one that has just lost its check cannot set its own
  // mode over the new one.
  AddAnalyseNotificationCB(button, button->GetRadBModifyNotification(), [=, this](auto...) {
    if (button->IsChecked()) SetMode(mode);
  });
  return button;
}

void TypeWnd::BuildClassFrame(QORDialog* parent) {
  classFrame_ = QORDlgAt(ClassRow, 0, new QORDlgFrame(parent, "QORZEQClassFrameRespec", TypeFrameStyle));
  QORDlgAt(0, 0, new QORDlgLabel(classFrame_, "QORZEQClassLabelRespec", TypeLabelStyle));
  classCombo_ = QORDlgAt(0, 1, new QORDlgCombo(classFrame_, "QORZEQClassComboRespec", ComboStyle));
  QORDlgAt(1, 0, new QORDlgLabel(classFrame_, "QORZEQCanonicityLabelRespec", TypeLabelStyle));
  canonicityField_ = QORDlgAt(1, 1, new QORDlgEditor(classFrame_, "QORZEQCanonicityEditRespec", QORDlgEdtReadOnly));
  // The order has to agree with QORMmrTTRSClass, because the index of the selected line is cast to
  // it: the third line, index 2, is the plane.
  for (const char* key : {"Spherical", "Cylindrical", "Planar"})
    classCombo_->SetLine(QORMsgCatalog::BuildMessage(TypeWindow, key));
  AddAnalyseNotificationCB(classCombo_, classCombo_->GetComboSelectNotification(), [this](auto...) {
    pointFrame_->SetClass(static_cast<QORMmrTTRSClass>(classCombo_->GetSelect()));
  });
}

// Geometry that is lost gives no numbers to start from.
void TypeWnd::InitFromTTRS() {
  const int mode = pointFrame_->ReadRespecification();
  // Kept for ApplyRespecification, which has to redraw dimensions also when numbers from before
  // are given up.
  hadNumbers_ = mode == Respec::ByMathematics;
  for (QORDialog* button : {fromGeometry_, otherGeometry_})
    button->SetSensitivity(QORDlgEnabledIf(mode != Respec::Locked));
  byMathematics_->SetSensitivity(QORDlgEnabledIf(Is<Respec>(ttrs_)));
  // Indexed by the mode, so the order must follow the mode values. byMathematics_ stands here
  // twice because Locked has no button of its own.
  QORDlgRadioButton* const buttons[] = {fromGeometry_, byMathematics_, otherGeometry_, byMathematics_};
  buttons[mode]->SetState(QORDlgCheck);
  // For Locked, the button checked above would pass ByMathematics; this call gives mode_ its real
  // value.
  SetMode(mode);
}

void TypeWnd::SetMode(int mode) {
  mode_ = mode;
  const bool byNumbers = mode == Respec::ByMathematics || mode == Respec::Locked;
  // Comes before the fields are set, as it can exchange ttrs_ and read the numbers of the original
  // into the frame, from which the class below is taken.
  if (mode != Respec::OtherGeometry) RestoreOriginalTTRS();
  classFrame_->SetSensitivity(QORDlgEnabledIf(byNumbers));
  pointFrame_->SetEditable(byNumbers);
  if (byNumbers) {
    // Geometry may have a class beyond the three in the combo, so the class is capped at the last
    // of them, the plane; a sphere or a cylinder stays as it is. Locked always shows a cylinder.
    const QORMmrTTRSClass shown = pointFrame_->GetClass();
    return pointFrame_->SetClass(mode == Respec::Locked ? QORClassCylindrical : std::min(shown, QORClassPlanar));
  }
  // As long as numbers are stored, the TTRS answers with those.
  if (!IsReplaced()) {
    Factory()->ResetRespecification(ttrs_);
    Factory()->PrepareRespecification(ttrs_, true);
  }
  // Both records start anew after the reset, so taking back a later replacement returns to this
  // point and does not bring the stored numbers back.
  replacement_ = {};
  pick_ = {};
  pointFrame_->ResetFromGeometry();
}

// The replacement of the support

QORITTRSFactory_var TypeWnd::Factory() const { return QORISpecObject_var(annotation_)->GetFeatContainer(); }

// Asks the support and not a flag of the dialog, so it also holds for a replacement made before
// the dialog opened.
bool TypeWnd::IsReplaced() const { return LinkStateOf(ttrs_) == QORLinkStandsIn; }

QORITTRS_var TypeWnd::OriginalTTRS() const { return IsReplaced() ? Ask(ttrs_, &QORITTRS::GetLinkedTTRS) : ttrs_; }

// The targets of a datum go along, and a dimension measures the new support.
HRESULT TypeWnd::StandOn(QORITTRS* ttrs) {
  const auto membership = QORService<QORIZEQRegistration>();
  const auto reconnect = [&] { return QORZEQTTRSGraphServices::ReconnectAnnotation(annotation_, ttrs); };
  // ttrs_ and the frame change only after the move has succeeded; on failure the dialog stays with
  // the former support.
  if (!membership || FAILED(membership->Move({annotation_}, reconnect))) return E_FAIL;
  Show(ttrs);
  return S_OK;
}

void TypeWnd::Show(QORITTRS* ttrs) {
  ttrs_ = ttrs;
  Factory()->PrepareRespecification(ttrs, false);
  pointFrame_->SetTTRS(ttrs);
}

// The annotation is exactly where it was before.
void TypeWnd::TakeBackReplacement() {
  replacement_.TakeBack();
  // Taking back changes the model behind the dialog, so ttrs_ is compared with the support that
  // the annotation really has now.
  if (const QORITTRS_var former = QORZEQSupportOf(annotation_); former != ttrs_) Show(former);
}

// The original may have been replaced before the dialog opened.
void TypeWnd::RestoreOriginalTTRS() {
  if (!IsReplaced()) return;
  TakeBackReplacement();
  if (IsReplaced()) StandOn(OriginalTTRS());
  pointFrame_->ReadRespecification();
}

// The key of the message; null when the pick will do.
const char* TypeWnd::ObjectionTo(QORITTRS* picked) const {
  // A tie counts on the pick itself or on the TTRS it is linked to, and this objection goes before
  // the one below.
  if (LinkStateOf(picked) == QORLinkTied || LinkStateOf(Ask(picked, &QORITTRS::GetLinkedTTRS)) == QORLinkTied)
    return "QORZEQ.BadTTRSMessageDriving";
  return ttrs_ == picked || Ask(ttrs_, &QORITTRS::GetLinkedTTRS) == picked ? "QORZEQ.BadTTRSMessage" : nullptr;
}

// Not on the picked TTRS itself: other annotations may share that, and each has its own support to go back to.
HRESULT TypeWnd::LetStandIn(QORITTRS* picked) {
  QORAttempt attempt;
  QORITTRS_var standIn;
  if (FAILED(QORITTRSBuilder_var(Factory())->BuildStandIn(picked, OriginalTTRS(), standIn.Out()))) return E_FAIL;
  return attempt.KeepIf(StandOn(standIn));
}

// A pick of the geometry that stands in already changes nothing. Otherwise the former replacement goes as if it had
// never been, and only the new pick stays.
HRESULT TypeWnd::ReplaceTTRS(QORITTRS* picked) {
  if (!picked) return E_FAIL;
  if (IsReplaced() && std::ranges::equal(ComponentsOf(picked), ComponentsOf(ttrs_))) {
    QORZEQCGToolbox::UpdateOrRelease(picked);
    return S_OK;
  }
  // Changes are undone latest first. With replacement A followed by pick B, B is taken back, then
  // A, and B is put back, which leaves B alone.
  pick_.TakeBack();
  TakeBackReplacement();
  pick_.PutBack();
  const char* objection = ObjectionTo(picked);
  if (!objection && FAILED(LetStandIn(picked))) objection = "QORZEQ.BadTTRSMessageUnsuitable";
  // After a refusal the annotation stands on its original support, not on the previous
  // replacement.
  if (objection) RestoreOriginalTTRS();
  QORZEQCGToolbox::UpdateOrRelease(picked);
  pick_ = {};
  pointFrame_->ResetFromGeometry();
  if (objection) ShowError("QORZEQ.BadTTRSTitle", objection);
  return OkIf(!objection);
}

// OK

// The key of the message; null when OK may go on.
const char* TypeWnd::ObjectionToOK() const {
  if (mode_ == Respec::OtherGeometry && !IsReplaced()) return "QORZEQ.NoOtherGeometryMessage";
  const QORITTRSCanonicityRespec_var respec = ttrs_;
  const QORMmrTTRSClass chosen = pointFrame_->GetClass();
  if (!respec || mode_ != Respec::ByMathematics || chosen == QORClassSpherical) return nullptr;
  QORMathVector direction;
  // The three components lie under consecutive indices. A direction of (0, 0, 1) has norm 1 and
  // passes; (0, 0, 0) has norm 0 and is refused. A sphere needs no direction and has returned
  // above.
  for (int index = Respec::Direction; double* each : {&direction.x, &direction.y, &direction.z})
    respec->GetValue(index++, each);
  if (direction.Norm() > QORFunctionEpsg()) return nullptr;
  return chosen == QORClassPlanar ? "QORZEQ.BadPlaneNormalMessage" : "QORZEQ.BadAxisMessage";
}

void TypeWnd::OnOK(QORCommand*, QORNotification* notification, void*) {
  const char* objection = ObjectionToOK();
  // With an objection the father does not hear of the OK, so the user can correct the input.
  objection ? ShowError("QORZEQ.BadCanonRespecTitle", objection) : SendNotification(GetFather(), notification);
}

void TypeWnd::ShowError(const char* titleKey, const char* messageKey) {
  QORZEQWarn("BadTTRS", "QORZEQCommand", titleKey, messageKey);
}

HRESULT TypeWnd::ApplyRespecification() {
  if (mode_ == Respec::Locked) return S_OK;
  // The annotation no longer stands on the support it came with, so that one is brought up to date
  // or let go.
  if (ttrs_ != initial_) QORZEQCGToolbox::UpdateOrRelease(initial_);
  if (FAILED(pointFrame_->ApplyRespecification(mode_))) return E_FAIL;
  if (mode_ == Respec::ByMathematics || hadNumbers_) QORZEQTTRSGraphServices::RedrawDimensionsOn(ttrs_);
  return S_OK;
}

QOR_CLASS(QORZEQWndCanonicityRespec, QORDlgDialog)
