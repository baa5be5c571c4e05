/*
 * Places one annotation, the candidate, next to another, the reference, and links it there.
 * SetReference adds a row to the list and passes on to UseReference, which a choice in the list
 * reaches as well; it ends in Rearrange, as do the controls for side, middle and spacing.
 * Rearrange moves the candidate with Place and hands the point this returns to Link. Build must
 * come before SetReference, which fills the widgets. `references_` and the rows of the list run in
 * parallel, so both have to grow together.
 */
#include "QORZEQAnnotGroupWnd.h"

#include <algorithm>

#include "QORZEQLeaderToolbox.h"
#include "QORZEQLengthSpinner.h"
#include "annotation/Kinds.h"
#include "command/Application.h"
#include "component/Registration.h"
#include "drafting/Dimension.h"
#include "drafting/Text.h"
#include "model/Path.h"
#include "services/ContextServices.h"
#include "services/CreationBase.h"
#include "services/LeaderServices.h"

namespace {

constexpr int GroupDialogStyle = 0x1040C01;
constexpr int TitledFrame = 1;
constexpr int BareFrame = 0x80001;
constexpr int SpacingStyle = 0x60000;
constexpr double MostSpacing = 10000;  // in the display unit
// In millimetres, unlike the limit above.
constexpr double SpacingOfDatum = 10;
constexpr int CentredAnchor = 8;

enum Corner { LowerLeft, LowerRight, UpperLeft, UpperRight };

bool IsDatumOrTarget(QORIZEQ* annotation) {
  return Is<QORIDrwDatumFeature>(annotation) || Is<QORIDrwDatumTarget>(annotation);
}

bool IsOfKind(const QORIZEQDescriptor_var& annotation, std::initializer_list<IID> kindsOrFamilies) {
  const IID* kind = nullptr;
  // An entry matches as the annotation's own type or as one of its super types, so single kinds
  // and whole families can stand in one list.
  return SUCCEEDED(annotation->GetType(&kind)) && std::ranges::any_of(kindsOrFamilies, [&](const IID& each) {
           return each == *kind || annotation->HasSuperType(each);
         });
}

// Of its own position and of its leaders' ends.
void BreakLinks(const QORIZEQDrawable_var& annotation) {
  const auto services = QORService<QORIZEQLeaderServices>();
  if (!services) return;
  services->BreakOrientationLink(annotation);
  services->BreakPositionLink(annotation);
  QORListValQORBaseUnknown_var leaders;
  if (const QORIDrwEltWithLeader_var drawing = annotation) drawing->GetLeaders(&leaders);
  for (const QORIDrwLeader_var leader : leaders) {
    services->BreakLeaderPositionLink(leader);
    services->BreakLeaderOrientationLink(leader);
  }
}

}  // namespace

QORZEQAnnotGroupWnd::QORZEQAnnotGroupWnd() : QORDlgDialog(QORMainWindow(), "QORZEQAnnotGroupWnd", GroupDialogStyle) {}

void QORZEQAnnotGroupWnd::Build() {
  auto* references = new QORDlgFrame(this, "FrameReference", TitledFrame);
  list_ = new QORDlgSelectorList(references, "ListReference");
  list_->SetVisibleLineCount(6);
  AddAnalyseNotificationCB(list_, list_->GetListSelectNotification(), [this](auto...) { OnReferenceChosen(); });
  auto* positioning = new QORDlgFrame(this, "FramePositioning", TitledFrame);
  BuildPositioning(*positioning);
  SetHorizontalAttachment(0, 0, {references, positioning});
}

void QORZEQAnnotGroupWnd::BuildPositioning(QORDlgFrame& frame) {
  auto* sides = new QORDlgFrame(&frame, "FramePos", BareFrame);
  // The index is the Side, as it is for `sides_` and for the table in Place; a change to the
  // enum's order must be made in all of them.
  constexpr const char* Names[] = {"CheckLower", "CheckUpper", "CheckAfter", "CheckBefore"};
  for (int side = 0; side < SideCount; ++side) {
    auto* button = sides_[side] = new QORDlgRadioButton(sides, Names[side]);
    button->SetGridConstraints(0, side + 1, 1, 1, 0);
    AddAnalyseNotificationCB(button, button->GetRadBModifyNotification(), [this, button](auto...) {
      // A change of side also notifies the button that goes off; only the one that is now on may
      // rearrange.
      if (button->IsChecked()) Rearrange();
    });
  }
  sides_[Lower]->SetState(QORDlgCheck);

  auto* advanced = new QORDlgFrame(&frame, "FramePosAdv", BareFrame);
  middle_ = new QORDlgCheckButton(advanced, "CheckMiddle");
  AddAnalyseNotificationCB(middle_, middle_->GetChkBModifyNotification(), [this](auto...) { Rearrange(); });

  auto* separator = new QORDlgSeparator(&frame, "Separator");
  auto* gap = new QORDlgFrame(&frame, "Frame", BareFrame);
  auto* label = new QORDlgLabel(gap, "LabelSpace");
  spacing_ = new QORDlgSpinner(gap, "EditorOfSet", SpacingStyle);
  spacing_->SetVisibleTextWidth(4);
  // The unit has to be set first, since the conversions below are made for this spinner.
  spacing_->SetUnit(QORZEQCodeOfLengthUnit());
  const double most = QORZEQLengthToSpinnerValue(spacing_, MostSpacing);
  // Steps by one display unit. A negative spacing pushes the candidate back over the reference.
  spacing_->SetRange(-most, most, QORZEQLengthToSpinnerValue(spacing_, 1));
  AddAnalyseNotificationCB(spacing_, spacing_->GetSpinModifyNotification(), [this](auto...) { Rearrange(); });
  gap->SetHorizontalAttachment(0, 0, {label, spacing_});
  frame.SetVerticalAttachment(0, 0, {sides, advanced, separator, gap});
}

void QORZEQAnnotGroupWnd::SetFree(QORIZEQ* annotation) {
  BreakLinks(annotation);
  const QORIDrwEltWithLeader_var drawing = annotation;
  // Datum features and targets lose their links but keep their leaders.
  if (!drawing || IsDatumOrTarget(annotation)) return;
  drawing->RemoveLeader(0);
  if (const auto services = QORService<QORIZEQLeaderServices>()) services->UpdateDimensionDisplays(annotation);
}

void QORZEQAnnotGroupWnd::CheckDimensionPick(QORIZEQ* reference, const QORPathElement& picked) {
  using namespace QORZEQKind;
  // Reset first, so that each early return means "not on the value". AnchorOnReference reads this
  // flag, so the pick has to be checked before SetReference places and links.
  pickedOnValue_ = false;
  const std::optional<QORMathPoint> hit = picked.GetHitPoint();
  if (!hit || !Is<QORIDrwDimDimension>(reference) ||
      !IsOfKind(candidate_, {NonSemanticGDT, FormFamily, OrientationFamily, LocationFamily, RunOutFamily}))
    return;
  QORMathPoint2D box[4];
  QORMathPlane plane;
  QORIDrwAnnotationComponent_var(reference)->GetBox(box);
  QORIZEQDrawable_var(reference)->GetPlane(&plane);
  // The box is two-dimensional in the reference's plane, so the hit point is first brought into
  // the reference's document and then projected to that plane.
  const QORMathPoint2D point = plane.To2D(QORZEQCmdCreationBase::IntoDocumentOf(reference, picked) * *hit);
  pickedOnValue_ = QORMathBox2D(box[LowerLeft], box[UpperRight]).Contains(point);
}

void QORZEQAnnotGroupWnd::SetReference(QORIZEQ* annotation) {
  // The count before adding is the index of the new row: with two rows present, the new one is row
  // 2.
  const int line = list_->GetLineCount();
  references_.emplace_back(annotation);
  list_->SetLine(QORIAlias_var(annotation)->GetAlias());
  list_->SetSelect(&line, 1);
  const bool isDatum = IsDatumOrTarget(candidate_);
  middle_->SetState(QORDlgCheckedIf(isDatum));
  // The spinner holds metres: 10 mm go in as 0.01, and Place multiplies them back to 10. Middle
  // and spacing are set before UseReference because that already places the candidate with them.
  spacing_->SetValue(isDatum ? SpacingOfDatum / QORZEQMillimetresPerMetre : 0);
  UseReference(annotation);
}

void QORZEQAnnotGroupWnd::OnReferenceChosen() {
  const std::vector<int> lines = list_->GetSelectedRows();
  // Of several selected rows the last one counts. The candidate can't be placed against itself.
  if (!lines.empty() && references_[lines.back()] != candidate_) UseReference(references_[lines.back()]);
}

// A reference that has followed the candidate so far lets go of it.
void QORZEQAnnotGroupWnd::UseReference(QORIZEQ* reference) {
  reference_ = reference;
  if (const auto services = QORService<QORIZEQContextServices>()) services->Select(reference_, GetEditor());
  // Without this, Link would close a circle in which the two annotations depend on each other.
  if (QORZEQLeaderToolbox::DependsOn(reference_, candidate_)) BreakLinks(reference_);
  if (double depth = 0; SUCCEEDED(QORIZEQDrawable_var(reference_)->GetDepth(&depth)))
    QORZEQLeaderToolbox::SetDepthWithSlaves(candidate_, depth);
  Rearrange();
}

void QORZEQAnnotGroupWnd::Rearrange() {
  // Place and Link use both as drawing components without a further test.
  if (!Is<QORIDrwAnnotationComponent>(candidate_) || !Is<QORIDrwAnnotationComponent>(reference_)) return;
  Link(Place());
  QORZEQLeaderToolbox::Refresh(candidate_);
  QORZEQLeaderToolbox::Refresh(reference_);
}

QORZEQAnnotGroupWnd::Side QORZEQAnnotGroupWnd::ChosenSide() const {
  for (const Side side : {Upper, After, Before})
    if (sides_[side]->IsChecked()) return side;
  // Also the answer when no button is checked.
  return Lower;
}

// Example: the reference's box runs from (0, 0) to (40, 10), the side is Upper and the spacing 10
// mm. The candidate's lower left corner meets (0, 10) and is moved 10 further along (0, 1), so it
// ends at (0, 20). With the middle checked, the middle of its lower edge ends at (20, 20) instead,
// and (20, 10) is returned.
std::optional<QORMathPoint2D> QORZEQAnnotGroupWnd::Place() {
  // Which corner of the candidate meets which of the reference.
  constexpr struct {
    Corner own, theirs;
  } Meetings[SideCount] = {
      {UpperLeft, LowerLeft}, {LowerLeft, UpperLeft}, {UpperLeft, UpperRight}, {UpperRight, UpperLeft}};
  const QORIDrwAnnotationComponent_var candidate = candidate_, reference = reference_;
  QORMathPoint2D theirs[4], own[4];
  reference->GetBox(theirs);
  const QORMathVector2D edge = theirs[LowerRight] - theirs[LowerLeft];
  double degrees = std::atan2(edge.y, edge.x) * QORRadianToDegree;
  // A dimension keeps the angle of its box's lower edge, for example 45 degrees for an edge of
  // (10, 10); other annotations give their own angle.
  if (!Is<QORIDrwDimDimension>(reference)) reference->GetAngle(&degrees);
  candidate->SetAngle(degrees);
  if (int code = 0; SUCCEEDED(reference->GetComponentCode(&code))) candidate->SetComponentCode(code);
  // The shift to the middle runs along the lower edge, so it makes sense only below or above the
  // reference.
  const bool inMiddle = middle_->IsChecked() && (ChosenSide() == Lower || ChosenSide() == Upper);
  if (inMiddle) QORIDrwTextProperties_var(candidate)->SetAnchorKind(CentredAnchor);
  // Read only now, because angle, component code and anchor can change the candidate's box.
  candidate->GetBox(own);

  const auto& meeting = Meetings[ChosenSide()];
  const QORMathPoint2D point = theirs[meeting.theirs] + edge * (inMiddle ? 0.5 : 0);
  // The candidate's corner is looked up in the reference's box on purpose: from there to the
  // meeting corner is the direction that leads out of the reference. For After that is from upper
  // left to upper right.
  const QORMathVector2D away = (theirs[meeting.theirs] - theirs[meeting.own]).Normalized();
  const QORMathPoint2D ownPoint = own[meeting.own] + (own[LowerRight] - own[LowerLeft]) * (inMiddle ? 0.5 : 0);
  candidate->Move(point - ownPoint + away * (spacing_->GetValue() * QORZEQMillimetresPerMetre));
  return inMiddle ? std::optional(point) : std::nullopt;
}

void QORZEQAnnotGroupWnd::Link(const std::optional<QORMathPoint2D>& middle) {
  const auto links = QORService<QORIZEQLinkServices>();
  if (!links) return;
  const QORIDrwMarkupable_var master = reference_;
  // Comes after the move, so the link is made with the candidate in its final place.
  links->LinkElement(candidate_, {.anchor = AnchorOnReference(), .master = master});
  // Of a dimension, the value counts, against which it was placed.
  if (IsDatumOrTarget(candidate_))
    links->LinkLeader(candidate_, {.end = middle ? &*middle : nullptr,
                                   .anchor = QORAnchorDimensionValue,
                                   .master = master,
                                   .sort = QORIZEQLinkServices::Orientation});
}

int QORZEQAnnotGroupWnd::AnchorOnReference() const {
  if (!Is<QORIDrwDimDimension>(reference_)) return QORAnchorOwnPoint;
  const bool isNote = IsOfKind(candidate_, {QORZEQKind::Text, QORZEQKind::Noa, QORZEQKind::FlagNote});
  // Notes go to the value of a dimension wherever it was picked; other candidates do so only if
  // the pick hit the value, and otherwise hang on the dimension as a whole.
  return isNote || pickedOnValue_ ? QORAnchorDimensionValue : QORAnchorDimension;
}

QOR_CLASS(QORZEQAnnotGroupWnd, QORDlgDialog)
