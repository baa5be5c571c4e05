/*
 * Runs the drag handles on one annotation: those that scale, turn and move it, and one on each
 * point of its leaders. Bind ties a handle's notifications to the begin, step and end methods of a
 * Drag and keeps the shared drag state around them. When a drag ends, UpdateManipulators puts the
 * handles back where the model says. Leader handles go by number, so RefreshLeadersManipulators
 * makes them anew when the list in leaderPoints_ no longer fits.
 */
#include "drafting/ManipAgent.h"

#include <algorithm>

#include "component/Registration.h"
#include "component/Text.h"
#include "drafting/LeaderStore.h"
#include "drafting/Text.h"
#include "drafting/ToleranceFrame.h"

using namespace host;

namespace {

// A corner dragged past the opposite one must not make the text vanish.
constexpr double SmallestScale = 0.05;

// Corners are numbered round the box, as GetCorners returns them, so the diagonal one is two
// further: 3 gives 5 % 4 = 1.
int Opposite(int corner) { return (corner + 2) % 4; }

std::vector<QORIDrwLeader_var> LeadersBelow(QORIDrwEltWithLeader* element) {
  QORListValQORBaseUnknown_var leaders;
  if (element) element->GetLeaders(&leaders);
  return {leaders.begin(), leaders.end()};
}

// "Leader2Point1" is the end of the second leader, "Leader2.1Point1" that of its first further end.
void ListPoints(QORIDrwEltWithLeader* element, const std::string& prefix, std::vector<QORDbcLeaderHandle>& points) {
  int number = 0;
  for (const QORIDrwLeader_var& leader : LeadersBelow(element)) {
    const std::string name = Concat(prefix, ++number);
    int count = 0;
    leader->GetPointCount(&count);
    for (int point = 1; point <= count; ++point) points.push_back({leader, point, Concat(name, "Point", point)});
    ListPoints(QORIDrwEltWithLeader_var(leader), name + ".", points);
  }
}

std::vector<QORDbcLeaderHandle> LeaderPointsOf(QORIDrwEltWithLeader* element) {
  std::vector<QORDbcLeaderHandle> points;
  ListPoints(element, "Leader", points);
  return points;
}

}  // namespace

QORExtAnnotManipAgent::QORExtAnnotManipAgent(QORBaseUnknown* annotation, ManipulationMode mode)
    : QORManipulatorAgent("AnnotManipAgent", annotation),
      Annotation(annotation),
      Mode(mode),
      leaderPoints_(LeaderPointsOf(QORIDrwEltWithLeader_var(annotation))) {}

// What the drawing is like

QORExtAnnotManipAgent::Corners QORExtAnnotManipAgent::GetCorners() const {
  Corners corners;
  Annotation->GetBox(corners.data());
  // Brings the corners into the order of CornerHandles, round the box. Opposite, the rubber band
  // and the placing of scale handles by index rely on it.
  std::swap(corners[2], corners[3]);
  return corners;
}

QORMathPoint2D QORExtAnnotManipAgent::GetAnnotationPosition() const {
  QORMathPoint2D position;
  Annotation->GetPosition(&position);
  return position;
}

double QORExtAnnotManipAgent::GetAnnotationAngle() const {
  double degrees = 0;
  Annotation->GetAngle(&degrees);
  return degrees;
}

QORIDrwLeader_var QORExtAnnotManipAgent::LeaderOf(const Handle& handle, std::string_view prefix) const {
  const std::string_view name = handle.GetName();
  const QORIDrwEltWithLeader_var element = Annotation;
  QORIDrwLeader_var leader;
  // "LdrTailTranslator3" asks for leader 3, and a rest that is no number asks for 0. With another
  // prefix the result stays null, so callers can try one prefix after the other.
  if (element && name.starts_with(prefix))
    element->GetLeader(static_cast<int>(ParseNumber(name.substr(prefix.size())).value_or(0)), leader.Out());
  return leader;
}

int QORExtAnnotManipAgent::GetNearestLdrAnchorLoc(const QORMathPoint2D& point) const {
  const Feature* drawing = DrawingBehind(Annotation);
  return drawing ? NearestLocation(*drawing, point) : 0;
}

bool QORExtAnnotManipAgent::HasExtensionLines() const {
  return Is<QORIDrwText>(Annotation) || Is<QORIDftGDT>(Annotation);
}

// Making handles

void QORExtAnnotManipAgent::Bind(Handle& handle, const Drag& drag) {
  Listen(handle, handle.GetQORActivate(), [] {});
  Listen(handle, handle.GetQORBeginManipulate(), [this, &handle, drag] {
    // FirstMove stays true until a step has run, so an end method can tell a mere click from a
    // drag.
    manipulating_ = FirstMove = true;
    CurMove = {};
    GrabbedAt = handle.GetPosition().GetOrigin();
    if (drag.begin) (this->*drag.begin)();
  });
  Listen(handle, handle.GetQORManipulate(), [this, &handle, drag] {
    CurMove = QORTransformationNotification::Of(&handle, handle.GetQORManipulate())->GetTransformation() * CurMove;
    (this->*drag.step)(handle, handle.GetQORManipulate());
    FirstMove = false;
  });
  // The end method comes first, since ScaleEndManipulate still reads the rubber band. CurMove is
  // kept until the next drag begins, because the further end listeners of moving and leader
  // handles look at it too.
  Listen(handle, handle.GetQOREndManipulate(), [this, drag] {
    (this->*drag.end)();
    manipulating_ = false;
    Rubberband = nullptr;
    GrabbedLeader = {};
    UpdateManipulators();
  });
}

void QORExtAnnotManipAgent::AddTranslationManipulator(Handle& handle) {
  TranslationHandles.push_back(&handle);
  Bind(handle, {nullptr, &Agent::TranslateManipulate, &Agent::EndManipulateModel});
  Listen(handle, handle.GetQOREndManipulate(), [this] {
    if (Feature* drawing = DrawingBehind(Annotation); drawing && !CurMove.IsIdentity()) drawing->Set(PutByHand, true);
  });
}

void QORExtAnnotManipAgent::AddRotateManipulator(Handle& handle) {
  RotateHandles.push_back(&handle);
  Bind(handle, {&Agent::RotateBeginManipulate, &Agent::RotateManipulate, &Agent::RotateEndManipulate});
}

void QORExtAnnotManipAgent::AddScaleManipulators() {
  // The order matters: the index in scaleHandles_ is also the index of the corner in GetCorners.
  for (const char* name : CornerHandles)
    Bind(*scaleHandles_.emplace_back(CreateDefaultHandle(name)),
         {&Agent::ScaleBeginManipulate, &Agent::ScaleManipulate, &Agent::ScaleEndManipulate});
}

void QORExtAnnotManipAgent::AddDblArwManipulator() {
  if (HasExtensionLines())
    AddTranslationManipulator(*CreatePictureHandle(DoubleArrowHandle, CreateDoubleArrowPicture()));
}

void QORExtAnnotManipAgent::AddLdrTailManipulators() {
  if (HasExtensionLines()) AddHandlePerLeader(TailHandle, &Agent::CreateSymbolHandle);
}

void QORExtAnnotManipAgent::AddLdrAnchorManipulators() {
  // Set even when there are no leaders yet, so that RefreshLeadersManipulators makes tails and
  // anchors once some appear.
  hasAnchorHandles_ = true;
  AddHandlePerLeader(AnchorHandle, &Agent::CreateAnchorSymbolHandle);
}

void QORExtAnnotManipAgent::AddHandlePerLeader(const char* prefix, Handle* (Agent::*create)(const char*)) {
  // Counts the direct leaders only, not their further ends. A leader that gets no handle still
  // uses up its number, so LeaderOf finds the right one for the others.
  const std::size_t count = LeadersBelow(QORIDrwEltWithLeader_var(Annotation)).size();
  for (std::size_t number = 1; number <= count; ++number)
    if (Handle* handle = (this->*create)(Concat(prefix, number).c_str())) AddTranslationManipulator(*handle);
}

void QORExtAnnotManipAgent::AddLeaderManipulatorsOnElement(QORIDrwEltWithLeader& element) {
  for (QORDbcLeaderHandle& handle : LeaderPointsOf(&element)) {
    const char* name = handle.name.c_str();
    handle.manipulator = handle.point == 1 ? CreateLargeSymbolHandle(name) : CreateSecondSymbolHandle(name);
    AddLeaderManipulator(handle);
  }
}

void QORExtAnnotManipAgent::AddLeaderManipulator(const QORDbcLeaderHandle& point) {
  Handle& handle = *leaderHandles_.emplace_back(point).manipulator;
  // Stands before Bind so that, with listeners called in the order they were added,
  // LeaderBeginManipulate finds GrabbedLeader set. The point is copied, as leaderHandles_ may move
  // its entries when it grows.
  Listen(handle, handle.GetQORBeginManipulate(), [this, point] { GrabbedLeader = point; });
  Bind(handle, {&Agent::LeaderBeginManipulate, &Agent::LeaderManipulate, &Agent::LeaderEndManipulate});
  Listen(handle, handle.GetQOREndManipulate(), [this, point] {
    Feature* leader = Feature::Of(point.leader);  // none when a preview has made its arrows anew meanwhile
    if (leader && point.point == 1 && !CurMove.IsIdentity()) NoteEndPutByHand(*leader);
  });
  Listen(handle, handle.GetQORContext(), [this, point] { ShowLeaderHandleMenu(point); });
}

void QORExtAnnotManipAgent::RemoveLeaderManipulators() {
  for (const QORDbcLeaderHandle& handle : std::exchange(leaderHandles_, {})) DeleteManipulator(handle.manipulator);
  std::erase_if(TranslationHandles, [&](Handle* handle) {
    const std::string_view name = handle->GetName();
    if (name.starts_with(TailHandle) || name.starts_with(AnchorHandle)) DeleteManipulator(handle);
    return handle->IsGone();
  });
}

void QORExtAnnotManipAgent::RefreshLeadersManipulators() {
  const LeaderHandles before = std::exchange(leaderPoints_, LeaderPointsOf(QORIDrwEltWithLeader_var(Annotation)));
  // Where the points lie doesn't count, so dragging one keeps its handle. A third point on the
  // first leader adds "Leader1Point3" and has all leader handles made anew.
  const auto areSame = [](const auto& a, const auto& b) { return a.leader == b.leader && a.name == b.name; };
  if (std::ranges::equal(before, leaderPoints_, areSame)) return;
  RemoveLeaderManipulators();
  if (hasAnchorHandles_) {
    AddLdrTailManipulators();
    AddLdrAnchorManipulators();
  }
  AddLeaderManipulatorsIfAllowed();
}

// Placing them

void QORExtAnnotManipAgent::UpdateManipulators() {
  if (Annotation->IsNull()) return;
  const Corners corners = GetCorners();
  for (std::size_t corner = 0; corner < scaleHandles_.size(); ++corner)
    PlaceHandleAt(*scaleHandles_[corner], corners[corner]);
  UpdateRotateManipulators();
  for (Handle* handle : TranslationHandles) UpdateTranslationManipulator(*handle);
  for (const QORDbcLeaderHandle& handle : leaderHandles_)
    if (QORMathPoint2D point; SUCCEEDED(handle.leader->GetPoint(handle.point, &point)))
      PlaceHandleAt(*handle.manipulator, point);
}

// A tail sits on point 0 of its leader, one before those that ListPoints counts, and an anchor
// where the leader holds. The double arrow goes to the middle of the side between the first two
// corners: from (0, 0) to (10, 0), that is (5, 0). Any other handle stays on the annotation's
// position.
void QORExtAnnotManipAgent::UpdateTranslationManipulator(Handle& handle) {
  const Corners corners = GetCorners();
  const QORMathVector2D base = corners[1] - corners[0];
  QORMathPoint2D point = GetAnnotationPosition();
  int anchorMode = 0;
  if (const QORIDrwLeader_var leader = LeaderOf(handle, TailHandle)) leader->GetPoint(0, &point);
  if (const QORIDrwLeader_var leader = LeaderOf(handle, AnchorHandle)) leader->GetAnchor(&point, &anchorMode);
  if (handle.GetName() == std::string_view(DoubleArrowHandle)) {
    point = corners[0] + base * 0.5;
    SetHandlePicture(handle, CreateDoubleArrowPicture());
    OrientHandle(handle, base);
  }
  PlaceHandle(handle, point, base.Normalized());
}

// Scaling and turning

void QORExtAnnotManipAgent::ScaleBeginManipulate() { Rubberband = CreateRubberband(); }

void QORExtAnnotManipAgent::ScalingRectUpdate(const Handle& corner, const QORMathPoint2D& point) {
  scaledCorner_ = static_cast<int>(std::ranges::find(scaleHandles_, &corner) - scaleHandles_.begin());
  Corners corners = GetCorners();
  const QORMathPoint2D fixed = corners.at(Opposite(scaledCorner_));
  const QORMathVector2D diagonal = corners.at(scaledCorner_) - fixed;
  // Projects the pointer onto the diagonal, which keeps the proportions. With the fixed corner at
  // (0, 0) and a diagonal of (10, 5), the pointer at (12, 4) gives 140 / 125 = 1.12 and the corner
  // (11.2, 5.6). Past the fixed corner the scale is negative, and copysign keeps that side when
  // the size is raised to SmallestScale.
  const double scale = (point - fixed) * diagonal / (diagonal * diagonal);
  corners[scaledCorner_] = fixed + diagonal * std::copysign(std::max(std::abs(scale), SmallestScale), scale);
  if (scaledCorner_ % 2 == 0)
    Rubberband->ReplaceCorner13(corners[0], corners[2]);
  else
    Rubberband->ReplaceCorner24(corners[1], corners[3]);
}

// A corner that was dragged past the opposite one leaves the text on that side.
void QORExtAnnotManipAgent::ScaleEndManipulate() {
  const QORIDrwTextProperties_var text = Annotation;
  double size = 0;
  if (!text || FAILED(text->GetFontSize(&size))) return;
  const Corners before = GetCorners(), wanted = Rubberband->GetCorners();
  // A diagonal that grows from 20 to 25 gives 1.25, and a size of 4 becomes 5. A distance has no
  // sign, so isPast finds out the side separately.
  const double scale = wanted[0].DistanceTo(wanted[2]) / before[0].DistanceTo(before[2]);
  const int fixed = Opposite(scaledCorner_);
  const QORMathPoint2D held = before[fixed];
  const bool isPast = (wanted[scaledCorner_] - held) * (before[scaledCorner_] - held) < 0;
  // Past the fixed corner even a scale of 1 is a change, since the text has to move to the other
  // side.
  const bool isUnchanged = !isPast && std::abs(scale - 1) <= QORFunctionEpsg();
  if (isUnchanged || FAILED(text->SetFontSize(size * scale))) return;
  // The corners are asked for again because the new size has changed the box. Past the fixed
  // corner, the dragged one takes its place: the box (0, 0) to (10, 5), pulled from its top right
  // to (-10, -5), is moved by (-10, -5) and ends at (0, 0).
  Annotation->Move(held - GetCorners()[isPast ? scaledCorner_ : fixed]);
}

void QORExtAnnotManipAgent::RotateEndManipulate() {
  if (!FirstMove) ApplyRotation();
}

QOR_CLASS(QORExtAnnotManipAgent, QORManipulatorAgent)
