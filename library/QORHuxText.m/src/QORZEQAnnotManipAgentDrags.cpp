// What the agent makes of a drag. A step is computed from where the drag began and the total move since, so that
// snapping at one step has no effect on the next.

#include "QORZEQAnnotManipAgent.h"
#include "QORZEQAnnotationHelpers.h"
#include "QORZEQStandingSymbol.h"
#include "annotation/Capture.h"
#include "component/Log.h"
#include "drafting/Dimension.h"
#include "drafting/Text.h"
#include "services/ContextServices.h"
#include "services/LeaderServices.h"
#include "services/LinkPoints.h"
#include "services/Options.h"

namespace {

constexpr int LeaderTail = 0;
constexpr int LeaderEnd = 1;

QORMathPoint2D Snapped(QORMathPoint2D point, QORCommand& handle, QORNotification* step) {
  // The point is a copy, so the caller's own is untouched. It comes back exact when no snapping is
  // asked for.
  if (SUCCEEDED(QORZEQEditorUIServices::MustSnapOnGrid(&handle, step, 0))) QORZEQEditorUIServices::SnapOnGrid(point);
  return point;
}

QORBaseUnknown_var TargetOf(QORIDrwLeader* leader) {
  return Ask(Ask(leader, &QORIDrwLeader::GetLink), &QORIDrwAssociativeLink::GetTarget);
}

// Nothing for a location that leaves the side as it is.
std::optional<int> LeaderSideAt(int location) {
  // Location 5 gives side 2. Location 9 holds 0 and so gives nothing, as does location 17, which
  // is past the last index, 16.
  constexpr int Sides[] = {0, 1, 3, 3, 1, 2, 3, 2, 1, 0, 0, 3, 1, 0, 3, 2, 1};
  const bool decides = location > 0 && location < std::ssize(Sides) && Sides[location] != 0;
  return decides ? std::optional(Sides[location]) : std::nullopt;
}

}  // namespace

void QORZEQAnnotManipAgent::CheckVisuMode() {
  const auto services = QORService<QORIZEQContextServices>();
  // A missing service counts as a refusal. The flag is set anew at the start of each drag, and
  // later steps rely on it.
  displayReady_ = services && SUCCEEDED(services->SetDisplayMode(drawable_, QORIProduct::VisuMode));
}

void QORZEQAnnotManipAgent::RefreshPlane() { QORAssert(SUCCEEDED(drawable_->GetPlane(&plane_))); }

void QORZEQAnnotManipAgent::RefreshGraphicProperties() {
  if (const QORIDrwProperties_var properties = GetElement()) properties->Refresh();
}

QORMathPoint2D QORZEQAnnotManipAgent::Dragged(const QORMathPoint& start) const {
  // CurMove acts in the space of the product shown, so the start must be given there too; the
  // result is converted to the plane afterwards. A start at (10, 0) moved by 3 along the plane's
  // first axis gives (13, 0).
  return PlaneInWorld().To2D(CurMove * start);
}

QORMathVector2D QORZEQAnnotManipAgent::ReadingDirection() const {
  // The angle is in degrees and the result has length 1, so a dot product with it is directly a
  // distance. An angle of 90 gives (0, 1).
  return QORMathVector2D(1, 0).Turned(GetAnnotationAngle() * QORDegreeToRadian);
}

// Made anew for each drag: the leaders of one annotation may point at different geometry.
void QORZEQAnnotManipAgent::ShowLinkPreview(QORITTRS* ttrs) {
  const auto builder = QORService<QORIZEQLinkPoints>();
  if (!builder) return;
  // Annotation and geometry must both be set before Compute. A null geometry is what a positioned
  // annotation passes.
  builder->SetAnnotation(QORIZEQ_var(drawable_));
  builder->SetGeometry(ttrs);
  if (FAILED(builder->Compute())) return;
  linkPreview_.Show(Ask(builder, &QORIZEQLinkPoints::GetRepresentation), context_);
}

void QORZEQAnnotManipAgent::HideLinkPreview() { linkPreview_.Hide(); }

// The annotation itself, its double arrow, the tails and anchors of its leaders

void QORZEQAnnotManipAgent::TranslateManipulate(Handle& handle, QORNotification* step) {
  if (Is<QORIDrwDimDimension>(Annotation)) return;
  // The first step just notes the start and moves nothing. It has to come before any change, since
  // the later steps measure from it.
  if (FirstMove) return BeginManipulateModel();
  if (!displayReady_) return;
  ManipulateModel(handle, step);
  // The handles are updated last, so that they are placed by the annotation as it is after the
  // move.
  RefreshGraphicProperties();
  UpdateManipulators();
}

void QORZEQAnnotManipAgent::BeginManipulateModel() {
  CheckVisuMode();
  RefreshPlane();
  // This is the annotation's position, not the point grabbed, so the annotation keeps its distance
  // from the mouse. With position (10, 5), grabbed at (12, 6) and moved by (3, 0), the target is
  // (13, 5) and not (15, 6).
  translationStart_ = PlaneInWorld().To3D(GetAnnotationPosition());
  if (positioned_) ShowLinkPreview(nullptr);
}

void QORZEQAnnotManipAgent::ManipulateModel(Handle& handle, QORNotification* step) {
  const std::string_view name = handle.GetName();
  // The target is a place, while Move takes a displacement, so the present position is subtracted
  // below. From a start at 10, a total move of 3 and then 7 gives targets 13 and 17, and the
  // second step moves by 17 - 13 = 4.
  const QORMathPoint2D target = Dragged(translationStart_);
  if (const QORIDrwLeader_var leader = LeaderOf(handle, AnchorHandle)) MoveLeaderAnchor(*leader);
  if (const QORIDrwLeader_var leader = LeaderOf(handle, TailHandle)) MoveLeaderTail(*leader, handle, step);
  // Comes first because an annotation that stands on geometry may just slide along it; the free
  // move by the main handle would take it off.
  if (positioned_)
    MoveOnGeometry(target);
  else if (name == DoubleArrowHandle)
    MoveDoubleArrow(target, handle, step);
  else if (name == MainHandle)
    Annotation->Move(Snapped(target, handle, step) - GetAnnotationPosition());
}

void QORZEQAnnotManipAgent::MoveOnGeometry(const QORMathPoint2D& target) {
  if (!associativeVisu_) return;
  associativeVisu_->Open(nullptr);
  QORZEQSlideOnGeometry(*QORIDftAnnotation_var(Annotation), target);
  associativeVisu_->Close();
}

void QORZEQAnnotManipAgent::MoveLeaderAnchor(QORIDrwLeader& leader) {
  const int location = GetNearestLdrAnchorLoc(Dragged(GrabbedAt));
  // Writes the location when it differs or cannot be read, so that steps near the same anchor do
  // not keep changing the model.
  if (int present = 0; FAILED(leader.GetAnchorLocation(&present)) || present != location)
    leader.SetAnchorLocation(location);
  AdaptTextProperty(location);
}

void QORZEQAnnotManipAgent::AdaptTextProperty(int location) {
  const QORIDrwTextProperties_var text = Annotation;
  const std::optional<int> side = LeaderSideAt(location);
  // The side is set just for a text whose last leader points at a dimension; the lookup through
  // the leaders comes last, when the cheaper tests have passed.
  if (text && side && GetLeaderDimension()) text->SetLeaderSide(*side);
}

// The dimension that the last leader points at.
QORBaseUnknown_var QORZEQAnnotManipAgent::GetLeaderDimension() const {
  QORListValQORBaseUnknown_var leaders;
  if (const QORIDrwEltWithLeader_var element = Annotation) element->GetLeaders(&leaders);
  if (leaders.Size() == 0) return nullptr;
  // The list counts from 1, so its size is the index of the last leader, and an empty list must
  // have been turned away before. A target that is no dimension becomes null in the conversion.
  return QORIDrwDimDimension_var(TargetOf(QORIDrwLeader_var(leaders[leaders.Size()])));
}

void QORZEQAnnotManipAgent::MoveLeaderTail(QORIDrwLeader& leader, Handle& handle, QORNotification* step) {
  const QORMathPoint2D start = PlaneInWorld().To2D(GrabbedAt);
  const QORMathVector2D along = ReadingDirection();
  // Keeps the part of the move that runs along the reading direction. With angle 0, a start at (4,
  // 2) and a drag to (9, 7), the move (5, 5) has 5 along the text, so the point before snapping is
  // (9, 2).
  leader.SetPoint(LeaderTail, Snapped(start + along * ((Dragged(GrabbedAt) - start) * along), handle, step));
}

// The grid rounds the move rather than the place.
void QORZEQAnnotManipAgent::MoveDoubleArrow(const QORMathPoint2D& target, Handle& handle, QORNotification* step) {
  const QORIDftElementWithLeader_var element = Annotation;
  if (!element || !associativeVisu_) return;
  const QORMathVector2D wanted = target - GetAnnotationPosition();
  // Suppose the grid rounds to tens. From position 4 to target 17 the move is 13 and becomes 10;
  // rounding the place to 20 would have made it 16.
  const QORMathPoint2D move = Snapped({wanted.x, wanted.y}, handle, step);
  associativeVisu_->Open(nullptr);
  element->MoveDoubleArrow(move.x, move.y);
  associativeVisu_->Close();
}

void QORZEQAnnotManipAgent::EndManipulateModel() {
  // The leaders are brought up to date first, because the extension length stored at the end is
  // read from the element afterwards.
  if (const auto services = QORService<QORIZEQLeaderServices>()) services->Update(drawable_);
  if (positioned_) QORZEQUpdateLeaderStatus(drawable_);
  HideLinkPreview();
  StoreExtensionLineLength();
}

// An unwritten length counts as 0. Writing that would make an undo step of a drag that moved nothing.
void QORZEQAnnotManipAgent::StoreExtensionLineLength() {
  constexpr const char* Property = "ZEQExtLineLength";
  double length = 0;
  if (const QORIDftElementWithLeader_var element = Annotation)
    element->GetParameter(QORIDftElementWithLeader::ExtensionLength, &length);
  const QORIProperty_var properties = drawable_;
  // A length of 0 is written if the property exists, so that an older value such as 4 does not
  // survive.
  if (properties && (length != 0 || properties->HasProperty(Property))) properties->SetProperty(Property, length);
}

// Scaling and turning: only the rubber band follows the mouse; the annotation changes at the release

void QORZEQAnnotManipAgent::ScaleBeginManipulate() {
  CheckVisuMode();
  RefreshPlane();
  QORExtAnnotManipAgent::ScaleBeginManipulate();
}

void QORZEQAnnotManipAgent::ScaleManipulate(Handle& handle, QORNotification* step) {
  // The rubber band was made in the plane seen, so the mouse point must be converted in that plane
  // as well, not in the one that Dragged uses.
  if (displayReady_) ScalingRectUpdate(handle, Snapped(PlaneSeen().To2D(CurMove * GrabbedAt), handle, step));
}

// A symbol on geometry grows about its foot: keeping the opposite corner would lift it off.
void QORZEQAnnotManipAgent::ScaleEndManipulate() {
  // Must be read before the base class scales. If scaling takes the position from (0, 0) to (2,
  // 1), the move of (-2, -1) brings it back.
  const QORMathPoint2D foot = GetAnnotationPosition();
  QORExtAnnotManipAgent::ScaleEndManipulate();
  if (positioned_) Annotation->Move(foot - GetAnnotationPosition());
  if (displayReady_) RefreshGraphicProperties();
}

void QORZEQAnnotManipAgent::RotateBeginManipulate() {
  using Settings = QORIZEQEditorUIXOVSettingAtt;
  CheckVisuMode();
  RefreshPlane();
  Rubberband = CreateRubberband();
  const bool snaps = QOROption(&Settings::GetRotationSnap, 0);
  // A step of 0 is passed when snapping is switched off.
  turn_.emplace(GetAnnotationAngle(), snaps ? QOROption(&Settings::GetRotationStep, 15.0) : 0);
}

void QORZEQAnnotManipAgent::RotateManipulate(Handle& handle, QORNotification* step) {
  const QORTransformationNotification* turn = QORTransformationNotification::Of(&handle, step);
  double angle = 0;
  QORMathLine axis;
  if (!displayReady_ || !turn || !turn->GetTransformation().IsRotation(0, angle, axis)) return;
  // The angle is given about the axis of the notification, which may point against the plane's
  // normal. Then 30 degrees about that axis count as -30 in the plane.
  const bool isClockwise = axis.GetDirection() * PlaneSeen().GetNormal() < 0;
  turn_->Add((isClockwise ? -angle : angle) * QORRadianToDegree);

  const QORMathTransformation2D rotation(QORMathTransformation2D::Rotation, turn_->Applied() * QORDegreeToRadian,
                                         GetAnnotationPosition());
  // The annotation has not been turned yet, so its corners are still those of the start. Turning
  // them by the whole angle at each step keeps rounding errors from adding up.
  Corners corners = GetCorners();
  for (QORMathPoint2D& corner : corners) corner = rotation * corner;
  Rubberband->ReplaceCorners(corners);
}

void QORZEQAnnotManipAgent::ApplyRotation() {
  // A turn that comes out as nothing leaves the model untouched.
  if (!turn_ || std::abs(turn_->Applied()) < QORFunctionEpsg()) return;
  Annotation->Rotate(turn_->Applied());
  RefreshGraphicProperties();
}

void QORZEQAnnotManipAgent::RotateEndManipulate() {
  QORExtAnnotManipAgent::RotateEndManipulate();
  // Comes after the base class, so that an ApplyRotation called from there still finds the turn.
  turn_.reset();
}

// The points of leaders

void QORZEQAnnotManipAgent::LeaderBeginManipulate() {
  CheckVisuMode();
  RefreshPlane();
  // Of the points of a leader, just its end is looked up for a target; another point counts as
  // unattached and moves freely.
  const QORBaseUnknown_var target = GrabbedLeader.point == LeaderEnd ? TargetOf(GrabbedLeader.leader) : nullptr;
  attachment_ = Is<QORIZEQTTRSTarget>(target) ? Attachment::Geometry
                : target                      ? Attachment::OtherElement
                                              : Attachment::None;
  if (attachment_ == Attachment::Geometry) ShowLinkPreview(QORITTRS_var(target));
}

void QORZEQAnnotManipAgent::LeaderManipulate(Handle& handle, QORNotification* step) {
  if (!displayReady_) return;
  knownDepth_ = Depth();
  if (!FirstMove && IsLeaderPointMovable()) ManipulateLeaderModel(handle, step);
  UpdateManipulators();
}

// The first leader of a capture is fixed.
bool QORZEQAnnotManipAgent::IsLeaderPointMovable() const {
  // For anything but a capture this stays null and so differs from the leader held, which makes
  // the point movable.
  QORIDrwLeader_var first;
  if (Is<QORIXOVCapture>(drawable_)) QORIDrwEltWithLeader_var(Annotation)->GetLeader(1, first.Out());
  return first != GrabbedLeader.leader;
}

void QORZEQAnnotManipAgent::ManipulateLeaderModel(Handle& handle, QORNotification* step) {
  const QORMathPoint2D point = Dragged(GrabbedAt);
  const bool isAttached = attachment_ != Attachment::None && associativeVisu_;
  // An attached end follows its target and ignores the grid; a free point goes to the grid when
  // snapping is asked for.
  GrabbedLeader.leader->SetPoint(GrabbedLeader.point,
                                 isAttached ? SlideLeaderEnd(point) : Snapped(point, handle, step));
  RefreshGraphicProperties();
}

// The place on the leader's target that is nearest to the point.
QORMathPoint2D QORZEQAnnotManipAgent::SlideLeaderEnd(QORMathPoint2D point) {
  const QORIDrwAssociativeLink_var link = Ask(GrabbedLeader.leader, &QORIDrwLeader::GetLink);
  if (!link) return point;
  associativeVisu_->Open(QORITTRS_var(TargetOf(GrabbedLeader.leader)));
  associativeVisu_->SetMode(1);
  // The link works out the place while the visualization is open and in mode 1. The result is read
  // back after closing and replaces the mouse point.
  link->SetPoint(point);
  associativeVisu_->SetMode(0);
  associativeVisu_->Close();
  link->GetPoint(&point);
  return point;
}

void QORZEQAnnotManipAgent::LeaderEndManipulate() {
  // Resets the attachment for the next drag, and updates the status just when the end held was
  // attached.
  if (std::exchange(attachment_, Attachment::None) != Attachment::None) QORZEQUpdateLeaderStatus(drawable_);
  HideLinkPreview();
}
