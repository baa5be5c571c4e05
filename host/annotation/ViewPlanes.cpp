#include "annotation/ViewPlanes.h"

#include "annotation/View.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/LeaderStore.h"
#include "geometry/Motion.h"
#include "geometry/SketchStore.h"
#include "geometry/WireframeStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/SupportPlane.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

// The element or connector that the view stands on; null when it has none, or has lost it.
Feature* GeometryUnder(const Feature& view) {
  Feature* support = MainSupportOf(view);
  return support && !HasLostGeometry(*support) ? RGEsOf(*support).front()->Get(RGEElement) : nullptr;
}

bool IsAxisSystem(Feature* geometry) {
  return geometry && Referent::Behind(geometry).elements.front()->Is(AxisSystemType);
}

std::optional<QORMathPlane> SupportPlaneOf(const Feature& view) {
  Feature* geometry = GeometryUnder(view);
  QORMathPlane plane;
  if (FAILED(QORDbcMath::GetPlaneFromSupport(geometry, plane))) return std::nullopt;
  if (!IsAxisSystem(geometry)) plane.SetOrigin(plane.Project(QORMathO));
  return plane;
}

QORMathPoint2D Mirrored(const QORMathPoint2D& point) { return {-point.x, point.y}; }

// Locations count clockwise from the upper left corner; their mirror images the other way, from the upper right one.
int MirroredLocation(int location) {
  constexpr int UpperRight = LocationsRoundBox / 4;
  return (UpperRight - (location - 1) + LocationsRoundBox) % LocationsRoundBox + 1;
}

void MirrorPoints(Feature& leader) {
  Points2D points = leader.Get(LeaderPoints);
  for (QORMathPoint2D& point : points) point = Mirrored(point);
  leader.Set(LeaderPoints, points);
}

// The box covers what it covered before.
void Mirror(Feature& drawing) {
  const DrawingBox box = BoxOfDrawing(drawing);
  const QORMathPoint2D centre = box[0] + (box[3] - box[0]) * 0.5;
  const double degrees = drawing.Get(DrawingAngle);
  const QORMathVector2D offset = drawing.Get(DrawingPosition) - centre;
  drawing.Set(DrawingPosition, Mirrored(centre) + offset.Turned(-2 * degrees * QORDegreeToRadian));
  drawing.Set(DrawingAngle, 0 - degrees);
  if (Feature* annotation = ShownBy(drawing)) annotation->Set(Depth, 0 - annotation->Get(Depth));
  for (const auto* key : {&dim::Direction, &dim::ValueOffset})
    if (drawing.Find(*key)) drawing.Set(*key, {0 - drawing.Get(*key).x, drawing.Get(*key).y});

  for (Feature* leader : AllLeadersOf(drawing)) {
    MirrorPoints(*leader);
    if (const int location = leader->Get(LeaderAnchorLocation))
      leader->Set(LeaderAnchorLocation, MirroredLocation(location));
  }
}

void MirrorSketchOf(const Feature& draftingView) {
  const Motion mirror{.mirror = QORMathPlane(QORMathO, QORMathI)};
  for (Feature* sketch : draftingView.Items(SketchesOfView)) {
    for (Feature* element : sketch->Items(maker::Elements))
      element->Set(sketch::Flat, mirror(element->Get(sketch::Flat)));
    PlaceSketch(*sketch, draftingView.Get(DraftingPlane));
    for (Feature* element : sketch->Get(maker::Elements)) element->Update();
  }
}

void HoldLinksWhereTheyAre(Feature& drawing) {
  for (Feature* leader : AllLeadersOf(drawing))
    if (Feature* link = LinkOf(*leader)) HoldLinkAt(*link, leader->Get(LeaderPoints).front());
  SettleLinks(drawing);
}

}  // namespace

QORMathPlane PlaneOfView(const Feature& view) {
  const Feature* drafting = view.Get(DraftingView);
  return drafting ? drafting->Get(DraftingPlane) : QORMathPlane();
}

Features DrawingsIn(const Feature& view) {
  const Feature* drafting = view.Get(DraftingView);
  return drafting ? drafting->Get(DrawingsOfView) : Features();
}

double DepthShownIn(const Feature& view, double depth) {
  const int kind = view.Get(ViewKind);
  return kind == QORZEQSectionCutView || (kind == QORZEQSectionView && depth > QORFunctionEpsg()) ? 0 : depth;
}

void MoveView(Feature& view, const QORMathPlane& plane) {
  if (Feature* drafting = view.Get(DraftingView)) drafting->Set(DraftingPlane, plane);
  for (Feature* drawing : DrawingsIn(view)) drawing->SetUpToDate(false);
}

QORMathPlane SeenFromBehind(const QORMathPlane& plane) {
  return {plane.GetOrigin(), -plane.GetFirstDirection(), plane.GetSecondDirection()};
}

void InvertView(Feature& view) {
  const Features drawings = DrawingsIn(view);
  MoveView(view, SeenFromBehind(PlaneOfView(view)));
  for (Feature* drawing : drawings) Mirror(*drawing);
  if (const Feature* drafting = view.Get(DraftingView)) MirrorSketchOf(*drafting);
  for (Feature* drawing : drawings) HoldLinksWhereTheyAre(*drawing);
  if (const Points2D area = view.Get(DisplayArea); !area.empty())
    view.Set(DisplayArea, {{-area[1].x, area[0].y}, {-area[0].x, area[1].y}});
}

bool IsLinkedToAxisSystem(const Feature& view) { return view.Get(LinkToSupport) && IsAxisSystem(GeometryUnder(view)); }

void NoteSupportPlane(Feature& view) {
  if (const auto plane = SupportPlaneOf(view)) view.Set(SupportPlaneSeen, {*plane});
}

void FollowSupport(Feature& view) {
  const std::optional<QORMathPlane> now = view.Get(LinkToSupport) ? SupportPlaneOf(view) : std::nullopt;
  if (!now) return;
  const std::vector<QORMathPlane> seen = view.Get(SupportPlaneSeen);
  const QORMathPlane plane = PlaneOfView(view);
  const QORMathTransformation move(QORMathAxis(seen.empty() ? plane : seen.front()), QORMathAxis(*now));
  if (!move.IsIdentity()) MoveView(view, move * plane);
  if (!move.IsIdentity() || seen.empty()) view.Set(SupportPlaneSeen, {*now});
}

}  // namespace host::zeq
