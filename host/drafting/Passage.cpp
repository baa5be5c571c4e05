#include "drafting/Passage.h"

#include <algorithm>

#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionFooting.h"
#include "drafting/DrawingDepth.h"
#include "drafting/LeaderStore.h"
#include "geometry/Motion.h"
#include "geometry/SketchStore.h"

namespace host {
namespace {

// Locations count clockwise from the upper left corner; their mirror images the other way, from the upper right one.
int MirroredLocation(int location) {
  constexpr int UpperRight = LocationsRoundBox / 4;
  return (UpperRight - (location - 1) + LocationsRoundBox) % LocationsRoundBox + 1;
}

// The link by which it has its place beside another drawing.
const Feature* OwnLinkToMaster(const Feature& drawing) {
  const Feature* link = LinkOf(drawing, PositionLinkType);
  return link && DrawingBehind(link->Get(LinkTarget)) ? link : nullptr;
}

int CountMastersOf(const Feature& drawing) {
  const Feature* link = LinkToMaster(drawing);
  return link ? 1 + CountMastersOf(*DrawingBehind(link->Get(LinkTarget))) : 0;
}

void MoveWithFreeEnds(Feature& drawing, const QORMathVector2D& move) {
  MoveDrawing(drawing, move);
  for (Feature* leader : AllLeadersOf(drawing))
    if (!LinkOf(*leader)) SetLeaderPoint(*leader, 1, leader->Get(LeaderPoints).front() + move);
}

QORMathPoint2D MiddleOf(const Feature& drawing) {
  const DrawingBox box = BoxOfDrawing(drawing);
  return box[0] + (box[3] - box[0]) * 0.5;
}

void MoveMiddleTo(Feature& drawing, const QORMathPoint2D& middle) {
  drawing.Set(DrawingPosition, drawing.Get(DrawingPosition) + (middle - MiddleOf(drawing)));
}

// How a box lies to a point: the way from there to its middle, and how much of that the box covers.
struct Reach {
  Reach(const Feature& drawing, const QORMathPoint2D& point) : way(MiddleOf(drawing) - point) {
    const DrawingBox box = BoxOfDrawing(drawing);
    const QORMathVector2D width = box[1] - box[0], height = box[2] - box[0], direction = way.Normalized();
    half = {width.Norm() / 2, height.Norm() / 2};
    share = {std::abs(direction * width.Normalized()), std::abs(direction * height.Normalized())};
  }

  // Between the point and the box.
  double Gap() const {
    return std::hypot(std::max(way.Norm() * share.x - half.x, 0.0), std::max(way.Norm() * share.y - half.y, 0.0));
  }

  // From the point to the middle of the box, on the same way, when there is such a gap between them.
  double DistanceFor(double gap) const {
    if ((half.x + gap) * share.y < half.y * share.x) return (half.x + gap) / share.x;
    if ((half.y + gap) * share.x < half.x * share.y) return (half.y + gap) / share.y;
    const double corner = half * share;
    return corner + std::sqrt(std::max(corner * corner - half * half + gap * gap, 0.0));
  }

  QORMathVector2D way, half, share;
};

// A drawing has been turned about its middle. It goes as far from the end of its arrow as it was, to the same side; so
// turns lead back in any order. One that lies over that end still does.
void KeepDistance(Feature& drawing, const QORMathPoint2D& end, const Reach& former) {
  const Reach reach(drawing, end);
  const double distance = reach.way.Norm(), gap = former.Gap();
  if (distance <= QOREpsg || reach.half.Norm() <= QOREpsg) return;
  const double now = gap > 0 ? reach.DistanceFor(gap) : distance * reach.DistanceFor(0) / former.DistanceFor(0);
  MoveMiddleTo(drawing, end + reach.way * (now / distance));
}

// Dimensions have their own places.
std::optional<QORMathPoint2D> EndOfArrow(const Feature& drawing) {
  const Features leaders = drawing.Get(LeadersOf);
  if (leaders.empty() || drawing.Is(DimensionDrawingType)) return std::nullopt;
  return leaders.front()->Get(LeaderPoints).front();
}

// The point that stays where it is when there is no arrow: the position or, while the view is inverted, the corner that
// has been that. So turns and inversions lead back in any order.
QORMathPoint2D PivotOf(const Feature& drawing) {
  const QORMathPoint2D position = drawing.Get(DrawingPosition);
  const QORMathVector2D along = DirectionOfDrawing(drawing), toMiddle = MiddleOf(drawing) - position;
  return drawing.Get(ReadFromBehind) ? position + along * (2 * (toMiddle * along)) : position;
}

// Seen from behind, it covers what it covered before and is read the other way.
void Reverse(Feature& drawing) {
  drawing.Set(ReadFromBehind, !drawing.Get(ReadFromBehind));
  drawing.Set(DrawingAngle, 0 - drawing.Get(DrawingAngle));
  ReverseDepth(drawing);
  for (Feature* link : drawing.Get(LinksOf)) MirrorHold(*link);
  for (Feature* leader : AllLeadersOf(drawing))
    if (const int location = leader->Get(LeaderAnchorLocation))
      leader->Set(LeaderAnchorLocation, MirroredLocation(location));
}

// What takes its angle from geometry keeps it to that; the user reads all else along the plane.
void CarryInSpace(Feature& drawing, const QORMathPlane& former, const QORMathPlane& plane) {
  const bool isReversed = former.GetNormal() * plane.GetNormal() < 0;
  const auto carried = [&](const QORMathPoint2D& point) { return plane.To2D(former.To3D(point)); };
  const QORMathPoint2D pivot = carried(PivotOf(drawing)), middle = carried(MiddleOf(drawing));
  const auto end = EndOfArrow(drawing);
  const auto reach = end ? std::optional(Reach(drawing, *end)) : std::nullopt;
  const QORMathVector2D along = plane.To2D(former.To3D(DirectionOfDrawing(drawing))) * (isReversed ? -1 : 1);
  if (isReversed) Reverse(drawing);
  if (const Feature* link = LinkOf(drawing, OrientationLinkType); link && !DrawingBehind(link->Get(LinkTarget)))
    drawing.Set(DrawingAngle, QORMathVector2D(1, 0).GetAngleTo(along) * QORRadianToDegree);
  if (end) {
    MoveMiddleTo(drawing, middle);
    KeepDistance(drawing, carried(*end), *reach);
  } else {
    drawing.Set(DrawingPosition, drawing.Get(DrawingPosition) + (pivot - PivotOf(drawing)));
  }
  if (drawing.Is(DimensionDrawingType)) CarryFooting(drawing, former, plane);

  for (Feature* leader : AllLeadersOf(drawing)) {
    Points2D points = leader->Get(LeaderPoints);
    for (QORMathPoint2D& point : points) point = carried(point);
    leader->Set(LeaderPoints, points);
    // The outline of another drawing has been turned round.
    if (Feature* link = isReversed ? LinkOf(*leader) : nullptr; link && DrawingBehind(link->Get(LinkTarget)))
      HoldLinkAt(*link, points.front());
  }
}

// As the user reads them, the members of a group keep their order and distance.
void StandBesideMaster(Feature& drawing, const QORMathVector2D& fromMaster) {
  const Feature* link = OwnLinkToMaster(drawing);
  if (link && !drawing.Is(DimensionDrawingType) && DrawingBehind(link->Get(LinkTarget))->Father() == drawing.Father())
    MoveMiddleTo(drawing, HeldPointOf(*link) + fromMaster);
}

void CarrySketches(const Feature& view, const QORMathPlane& former) {
  const QORMathPlane plane = view.Get(DraftingPlane);
  const bool isReversed = former.GetNormal() * plane.GetNormal() < 0;
  QORMathPlane turned = isReversed ? SeenFromBehind(plane) : plane;
  turned.SetOrigin(former.Project(plane.GetOrigin()));
  const QORMathAxis paper;
  Motion motion{QORMathTransformation(QORMathAxis(turned), paper) * QORMathTransformation(paper, QORMathAxis(former))};
  if (isReversed) motion.mirror = QORMathPlane(QORMathO, QORMathI);
  for (Feature* sketch : view.Items(SketchesOfView)) {
    for (Feature* element : sketch->Items(maker::Elements))
      element->Set(sketch::Flat, motion(element->Get(sketch::Flat)));
    PlaceSketch(*sketch, plane);
    for (Feature* element : sketch->Get(maker::Elements)) element->Update();
  }
}

// What lies in the area still does, but for the corners that a slanting turn cuts off.
void CarryDisplayArea(Feature& view, const QORMathPlane& former) {
  const Points2D area = view.Get(DisplayArea);
  if (area.empty()) return;
  const QORMathPlane plane = view.Get(DraftingPlane);
  const QORMathVector2D half = (area[1] - area[0]) * 0.5;
  const QORMathPoint2D centre = plane.To2D(former.To3D(area[0] + half));
  const bool isUpright = std::abs(former.GetFirstDirection() * plane.GetFirstDirection()) > std::sqrt(0.5);
  const QORMathVector2D extent = isUpright ? half : QORMathVector2D(half.y, half.x);
  view.Set(DisplayArea, {centre - extent, centre + extent});
}

}  // namespace

Passage::Passage(const Features& drawings) {
  for (Feature* drawing : drawings) {
    const Feature *guide = GuidingLinkOf(*drawing), *toMaster = OwnLinkToMaster(*drawing);
    passengers_.push_back({drawing, PlaneOfDrawing(*drawing),
                           guide ? std::optional(Hold{HeldPointOf(*guide), HeldDepthOf(*guide)}) : std::nullopt,
                           toMaster ? MiddleOf(*drawing) - HeldPointOf(*toMaster) : QORMathVector2D()});
  }
  std::ranges::stable_sort(passengers_, {}, [](const Passenger& each) { return CountMastersOf(*each.drawing); });
}

void Passage::Arrive() {
  for (const Passenger& each : passengers_) Land(each, false);
}

void Passage::ArriveWithSupport() {
  for (const Passenger& each : passengers_) Land(each, true);
}

void Passage::Land(const Passenger& each, bool withSupport) {
  Feature& drawing = *each.drawing;
  const QORMathPlane plane = drawing.Father()->Get(DraftingPlane);
  const bool staysInSpace = !withSupport && each.plane.GetNormal().IsParallel(plane.GetNormal());
  if (staysInSpace) CarryInSpace(drawing, each.plane, plane);
  SettleLinks(drawing);
  const bool isReversed = each.plane.GetNormal() * plane.GetNormal() < 0;
  if (staysInSpace)
    StandBesideMaster(drawing, {isReversed ? -each.fromMaster.x : each.fromMaster.x, each.fromMaster.y});
  // The next update finds the figure of a dimension in the new plane, and keeps the value beside it.
  if (drawing.Is(DimensionDrawingType)) return drawing.SetUpToDate(false);

  const Feature* guide = GuidingLinkOf(drawing);
  if (!staysInSpace) {
    const QORMathPoint2D position = drawing.Get(DrawingPosition);
    if (guide && each.hold)
      MoveWithFreeEnds(drawing, HeldPointOf(*guide) - each.hold->point);
    else if (!withSupport)
      MoveWithFreeEnds(drawing, plane.To2D(each.plane.To3D(position)) - position);
    StandOnTarget(drawing);
    SettleLinks(drawing);
  }
  const double sense = staysInSpace && isReversed ? -1 : 1;
  if (guide && each.hold && std::abs(HeldDepthOf(*guide) - sense * each.hold->depth) > QORFunctionEpsg())
    KeepInReach(drawing, sense * each.hold->depth);
}

QORMathPlane SeenFromBehind(const QORMathPlane& plane) {
  return {plane.GetOrigin(), -plane.GetFirstDirection(), plane.GetSecondDirection()};
}

void LayView(Feature& draftingView, const QORMathPlane& plane) {
  const QORMathPlane former = draftingView.Get(DraftingPlane);
  Passage passage(draftingView.Get(DrawingsOfView));
  draftingView.Set(DraftingPlane, plane);
  passage.Arrive();
  if (!former.GetNormal().IsParallel(plane.GetNormal())) return;
  CarrySketches(draftingView, former);
  CarryDisplayArea(draftingView, former);
}

}  // namespace host
