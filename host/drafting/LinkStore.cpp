// A link remembers where it held when it last looked. Following is the difference to where that place is now, so a
// drawing can be moved freely, and following twice, or after an undo, writes nothing.

#include <algorithm>
#include <cmath>
#include <set>
#include <tuple>

#include "drafting/Drawing.h"
#include "drafting/DrawingDepth.h"
#include "drafting/LeaderStore.h"
#include "drafting/ShowerKeys.h"
#include "drafting/TextStore.h"
#include "geometry/Shape.h"
#include "math/Segment.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

constexpr Attribute<int> HeldMember{"HeldMember"};          // of a support of several faces
constexpr Attribute<QORMathVector> PlaceOnTarget{"Place"};  // in the own axes of that face, or of the target
constexpr Attribute<double> HeldDepth{"HeldDepth"};         // from the plane of the view
constexpr Attribute<QORMathPoint2D> HeldPoint{"HeldPoint"};
constexpr Attribute<double> HeldAngle{"HeldAngle"};
// Of a leader with an orientation link: its end as seen from the drawing's position, and the way it runs there.
constexpr Attribute<QORMathVector2D> EndOffset{"EndOffset"};
constexpr Attribute<QORMathVector2D> EndDirection{"EndDirection"};

struct Spot {
  QORMathPoint point;
  QORMathVector outward;
};

Spot NearestOnOutline(const Feature& drawing, const QORMathPoint& wanted) {
  const QORMathPlane plane = PlaneOfDrawing(drawing);
  const DrawingBox box = BoxOfDrawing(drawing);
  const QORMathPoint2D corners[] = {box[0], box[1], box[3], box[2], box[0]};
  std::optional<Spot> nearest;
  for (int side = 0; side < 4; ++side) {
    const QORMathVector2D edge = corners[side + 1] - corners[side];
    const QORMathPoint2D onSide = Segment2D{corners[side], corners[side + 1]}.Nearest(plane.To2D(wanted));
    const Spot spot{plane.To3D(onSide), plane.To3D(QORMathVector2D(edge.y, -edge.x))};
    if (!nearest || spot.point.DistanceTo(wanted) < nearest->point.DistanceTo(wanted)) nearest = spot;
  }
  return *nearest;
}

// A point that is seen on an inclined face is on it already, so it stays where it is in the view.
Spot NearestOnShapes(const std::vector<Shape>& shapes, const QORMathPoint& wanted, const QORMathVector& sight) {
  std::optional<Spot> nearest;
  for (const Shape& shape : shapes) {
    QORMathPoint point = shape.Nearest(wanted);
    if (shape.Is(Shape::Kind::Plane) && std::abs(shape.Direction() * sight) > QORGetDefaultTolerance().distance)
      shape.frame.Intersect({wanted, sight}, point);
    if (nearest && point.DistanceTo(wanted) >= nearest->point.DistanceTo(wanted)) continue;
    nearest = {point, shape.Is(Shape::Kind::Line) ? sight ^ shape.Direction() : shape.OutwardAt(point)};
  }
  return *nearest;
}

QORMathPoint NearestInOutline(const Shape& shape, const QORMathPoint& wanted, const QORMathVector& sight) {
  return shape.WithinOutline(NearestOnShapes({shape}, wanted, sight).point);
}

// The one that is seen nearest to the point; of those that lie behind each other, the one nearest to the plane.
int NearestMember(Feature& ttrs, const QORMathPlane& plane, const QORMathPoint2D& point) {
  const auto members = ShapesByMemberOf(ttrs);
  std::optional<std::tuple<double, double, int>> nearest;
  for (int member = 0; member < std::ssize(members); ++member)
    for (const Shape& shape : members[member]) {
      const QORMathPoint on = NearestInOutline(shape, plane.To3D(point), plane.GetNormal());
      const std::tuple rank{std::round(plane.To2D(on).DistanceTo(point) / QORGetDefaultTolerance().distance),
                            plane.DistanceTo(on), member};
      if (!nearest || rank < *nearest) nearest = rank;
    }
  return nearest ? std::get<int>(*nearest) : 0;
}

// What a link holds on, geometry or another drawing, as the link's own drawing sees it.
class Target {
public:
  explicit Target(const Feature& link)
      : link_(link),
        feature_(link.Get(LinkTarget)),
        drawing_(DrawingBehind(feature_)),
        plane_(PlaneOfDrawing(DrawingAbove(link))) {
    if (drawing_) {
      const QORMathPlane plane = PlaneOfDrawing(*drawing_);
      const QORMathVector2D along = DirectionOfDrawing(*drawing_);
      axes_.emplace(plane.To3D(drawing_->Get(DrawingPosition)), plane.To3D(along), plane.To3D(along.Turned(QORPI / 2)));
    } else if (feature_ && feature_->Is(TTRSType)) {
      const Features members = RGEsOf(*feature_);
      const int held = link.Get(HeldMember);
      shapes_ = held < std::ssize(members) ? Referent::Of(*members[held]).Shapes() : ShapesOf(*feature_);
      if (!shapes_.empty()) axes_ = shapes_.front().frame;
    }
  }

  bool Resolves() const { return axes_.has_value(); }
  Spot Near(const QORMathPoint2D& point) const { return Near(plane_.To3D(point)); }
  Spot At(const QORMathVector& place) const {
    return Near(axes_->AtDepth(place.z).To3D(QORMathPoint2D(place.x, place.y)));
  }
  QORMathVector PlaceOf(const Spot& spot) const {
    const QORMathPoint2D inPlane = axes_->To2D(spot.point);
    return {inPlane.x, inPlane.y, axes_->DepthOf(spot.point)};
  }
  QORMathPoint2D PointOf(const Spot& spot) const { return plane_.To2D(spot.point); }

  double DepthOf(const Spot& spot) const {
    return DrawingAbove(link_).Father()->Get(DraftingPlane).DepthOf(spot.point);
  }

  // Whether the geometry is really there, and not only seen there.
  bool Reaches(const QORMathPlane& plane, const Spot& spot) const {
    const QORMathPoint point = plane.Project(spot.point);
    return std::ranges::any_of(shapes_, [&](const Shape& shape) { return shape.Holds(point); });
  }

  // In degrees. Geometry that lies flat in the plane shows no direction.
  std::optional<double> AngleAt(const Spot& spot) const {
    const QORMathVector2D direction = plane_.To2D(drawing_ ? axes_->GetFirstDirection() : spot.outward);
    if (direction.Norm() < QORFunctionEpsg()) return std::nullopt;
    return QORMathVector2D(1, 0).GetAngleTo(direction) * QORRadianToDegree;
  }

  // Where the line through the point meets the target's tangent; the nearest place when it runs along that.
  Spot Along(const QORMathPoint2D& point, const QORMathVector2D& direction) const {
    const Spot nearest = Near(point);
    const QORMathVector2D normal = plane_.To2D(nearest.outward).Normalized();
    if (std::abs(direction * normal) < QORGetDefaultTolerance().distance) return nearest;
    return Near(point + direction * ((PointOf(nearest) - point) * normal / (direction * normal)));
  }

  QORMathPoint2D Within(const QORMathPoint2D& point) const {
    Points2D candidates;
    for (const Shape& shape : shapes_.empty() ? shapes_ : ShapesOf(*feature_))
      candidates.push_back(PointOf({NearestInOutline(shape, plane_.To3D(point), plane_.GetNormal())}));
    const auto distance = [&](const QORMathPoint2D& candidate) { return candidate.DistanceTo(point); };
    return candidates.empty() ? point : std::ranges::min(candidates, {}, distance);
  }

private:
  Spot Near(const QORMathPoint& wanted) const {
    if (!drawing_) return NearestOnShapes(shapes_, wanted, plane_.GetNormal());
    const bool ofLeader = link_.Father()->Is(LeaderType);
    const int anchor = link_.Get(LinkAnchorCode);
    if (const auto pointAt = DrawingKind::Of(*drawing_).pointAt) {
      const int code = ofLeader && anchor < QORAnchorExtensionLine ? QORAnchorDimensionLine : anchor;
      return {PlaneOfDrawing(*drawing_).To3D(pointAt(*drawing_, code))};
    }
    return ofLeader ? NearestOnOutline(*drawing_, wanted) : Spot{axes_->GetOrigin()};
  }

  const Feature& link_;
  Feature* feature_;
  const Feature* drawing_;
  QORMathPlane plane_;
  std::vector<Shape> shapes_;
  std::optional<QORMathPlane> axes_;
};

bool IsOfLeader(const Feature& link) { return link.Father()->Is(LeaderType); }

bool Differ(const QORMathPoint2D& a, const QORMathPoint2D& b) { return a.DistanceTo(b) > QORFunctionEpsg(); }

QORMathPoint2D PointOfHolder(const Feature& holder) {
  return holder.Is(LeaderType) ? holder.Get(LeaderPoints).front() : holder.Get(DrawingPosition);
}

void NoteDirection(Feature& link) {
  const Feature& leader = *link.Father();
  const Points2D points = leader.Get(LeaderPoints);
  link.Set(EndOffset, points.front() - DrawingAbove(link).Get(DrawingPosition));
  link.Set(EndDirection, (points.front() - (points.size() > 1 ? points[1] : TailOfLeader(leader))).Normalized());
}

// Each of the three says whether it has changed something.
bool FollowWithEnd(Feature& link, const Target& target) {
  const Spot spot =
      link.Is(OrientationLinkType)
          ? target.Along(DrawingAbove(link).Get(DrawingPosition) + link.Get(EndOffset), link.Get(EndDirection))
          : target.At(link.Get(PlaceOnTarget));
  if (!Differ(target.PointOf(spot), PointOfHolder(*link.Father()))) return false;
  SetLeaderPoint(*link.Father(), 1, target.PointOf(spot));
  return true;
}

bool FollowWithPosition(Feature& link, const Target& target) {
  const QORMathPoint2D now = target.PointOf(target.At(link.Get(PlaceOnTarget)));
  if (!Differ(now, link.Get(HeldPoint))) return false;
  MoveDrawing(*link.Father(), now - link.Get(HeldPoint));
  link.Set(HeldPoint, now);
  return true;
}

bool FollowWithAngle(Feature& link, const Target& target) {
  const double now = target.AngleAt(target.At(link.Get(PlaceOnTarget))).value_or(link.Get(HeldAngle));
  const double turn = std::remainder(now - link.Get(HeldAngle), 360);
  if (std::abs(turn) <= QORFunctionEpsg()) return false;
  TurnDrawingTo(*link.Father(), link.Father()->Get(DrawingAngle) + turn);
  link.Set(HeldAngle, now);
  return true;
}

// When the geometry leaves the annotation's plane, that goes along.
void FollowInDepth(Feature& link, const Target& target) {
  const Spot spot = target.At(link.Get(PlaceOnTarget));
  const double former = link.Get(HeldDepth);
  if (std::abs(target.DepthOf(spot) - former) <= QORFunctionEpsg()) return;
  link.Set(HeldDepth, target.DepthOf(spot));
  if (GuidingLinkOf(DrawingAbove(link)) == &link) KeepInReach(DrawingAbove(link), former);
}

void Follow(Feature& link) {
  if (!link.Get(LinkFollows) || !link.Ancestor(DraftingViewType)) return;
  BringViewUpToDate(DrawingAbove(link));
  const Target target(link);
  const auto follow = IsOfLeader(link)            ? &FollowWithEnd
                      : link.Is(PositionLinkType) ? &FollowWithPosition
                                                  : &FollowWithAngle;
  if (!target.Resolves()) return;
  if (follow(link, target)) DrawingAbove(link).Announce(Change::Modified);
  if (link.Get(LinkTarget)->Is(TTRSType)) FollowInDepth(link, target);
}

void NoteHold(Feature& link, const Target& target, const Spot& spot) {
  if (link.Get(LinkTarget)->Is(TTRSType)) link.Set(HeldDepth, target.DepthOf(spot));
  if (IsOfLeader(link)) return;
  link.Set(HeldPoint, target.PointOf(spot));
  if (link.Is(OrientationLinkType)) link.Set(HeldAngle, target.AngleAt(spot).value_or(link.Get(HeldAngle)));
}

// A link leads to the annotation, so that it survives the replacement of that one's drawing.
Feature& AsTarget(Feature& target) { return target.Is(DrawingType) && ShownBy(target) ? *ShownBy(target) : target; }

bool DependsOn(Feature& target, const Feature& drawing) {
  const Feature* own = DrawingBehind(&target);
  if (!own) return false;
  return own == &drawing || std::ranges::any_of(AllLinksOf(*own), [&](const Feature* link) {
           return link->Get(LinkTarget) && DependsOn(*link->Get(LinkTarget), drawing);
         });
}

}  // namespace

const LateType DrawingLinkType{
    {.name = "QORDrawingLink",
     .keys = {&LinkTarget, &LinkAnchorCode, &LinkFollows, &HeldMember, &PlaceOnTarget, &HeldDepth, &HeldPoint},
     .update = &Follow,
     .shallowInput = &TTRSType}};
const LateType PositionLinkType{{.name = "QORPositionLink", .base = &DrawingLinkType}};
const LateType OrientationLinkType{
    {.name = "QOROrientationLink", .base = &DrawingLinkType, .keys = {&HeldAngle, &EndOffset, &EndDirection}}};

Feature* LinkOf(const Feature& holder, const LateType& sort) {
  for (Feature* link : holder.Items(LinksOf))
    if (link->Is(sort)) return link;
  return nullptr;
}

Features AllLinksOf(const Feature& drawing) {
  Features links = drawing.Get(LinksOf);
  for (const Feature* leader : AllLeadersOf(drawing))
    if (Feature* link = LinkOf(*leader)) links.push_back(link);
  return links;
}

Feature* MakeLink(Feature& holder, const LateType& sort, Feature& target, int anchor,
                  std::optional<QORMathPoint2D> point) {
  const bool ofLeader = holder.Is(LeaderType);
  if (DependsOn(target, ofLeader ? DrawingAbove(holder) : holder)) return nullptr;
  if (Feature* former = LinkOf(holder, ofLeader ? DrawingLinkType : sort)) former->Remove();

  Feature& link = Feature::Create(*holder.Document(), sort);
  holder.Append(LinksOf, &link);
  link.Set(LinkTarget, &AsTarget(target));
  link.Set(LinkAnchorCode, anchor);
  HoldLinkAt(link, point.value_or(PointOfHolder(holder)));
  return &link;
}

bool RetargetLink(Feature& link, Feature& target) {
  if (DependsOn(target, DrawingAbove(link))) return false;
  link.Set(LinkTarget, &AsTarget(target));
  HoldLinkAt(link, PointOfHolder(*link.Father()));
  return true;
}

void HoldLinkAt(Feature& link, const QORMathPoint2D& point) {
  Feature* support = Feature::Of(link.Get(LinkTarget), TTRSType);
  link.Set(HeldMember, support ? NearestMember(*support, PlaneOfDrawing(DrawingAbove(link)), point) : 0);
  const Target target(link);
  QORMathPoint2D held = point;
  if (target.Resolves()) {
    const Spot spot = target.Near(point);
    held = target.PointOf(spot);
    link.Set(PlaceOnTarget, target.PlaceOf(spot));
    NoteHold(link, target, spot);
  }
  if (!IsOfLeader(link)) return link.Set(HeldPoint, held);
  SetLeaderPoint(*link.Father(), 1, held);
  if (link.Is(OrientationLinkType)) NoteDirection(link);
}

void StandOnTarget(Feature& drawing) {
  const Feature* link = LinkOf(drawing, OrientationLinkType);
  if (!link || !drawing.Is(RoughnessDrawingType) || !drawing.Items(LeadersOf).empty() ||
      DrawingBehind(link->Get(LinkTarget)))
    return;
  const Target target(*link);
  const auto outward = target.Resolves() ? target.AngleAt(target.At(link->Get(PlaceOnTarget))) : std::nullopt;
  if (!outward) return;
  const double degrees = *outward - 90;
  TurnDrawingTo(drawing, degrees > QORFunctionEpsg() - 180 ? degrees : degrees + 360);
}

void SlideLinkTo(Feature& link, const QORMathPoint2D& point) {
  HoldLinkAt(link, point);
  Feature* orientation = LinkOf(*link.Father(), OrientationLinkType);
  if (!orientation || orientation == &link || orientation->Get(LinkTarget) != link.Get(LinkTarget)) return;
  orientation->Set(HeldMember, link.Get(HeldMember));
  orientation->Set(PlaceOnTarget, link.Get(PlaceOnTarget));
  Follow(*orientation);
}

QORMathPoint2D PointWithinTarget(const Feature& link, const QORMathPoint2D& point) {
  return Target(link).Within(point);
}

QORMathPoint2D HeldPointOf(const Feature& link) {
  return IsOfLeader(link) ? PointOfHolder(*link.Father()) : link.Get(HeldPoint);
}

double HeldDepthOf(const Feature& link) { return link.Get(HeldDepth); }

bool LinkResolves(const Feature& link) { return Target(link).Resolves(); }

void FollowLinks(Feature& drawing) {
  for (Feature* link : AllLinksOf(drawing)) Follow(*link);
}

void SettleLinks(Feature& drawing) {
  for (Feature* link : AllLinksOf(drawing))
    if (const Target target(*link); target.Resolves()) NoteHold(*link, target, target.At(link->Get(PlaceOnTarget)));
  FollowLinks(drawing);
}

const Feature* GuidingLinkOf(const Feature& drawing) {
  for (const Feature* leader : drawing.Items(LeadersOf))
    if (const Feature* link = LinkOf(*leader); link && LinkResolves(*link)) return link;
  const Feature* own = LinkOf(drawing, PositionLinkType);
  return own && LinkResolves(*own) ? own : nullptr;
}

std::optional<double> DepthToReachTarget(const Feature& link, const QORMathPlane& plane) {
  const Target target(link);
  if (!target.Resolves() || !link.Get(LinkTarget)->Is(TTRSType)) return std::nullopt;
  const Spot spot = target.At(link.Get(PlaceOnTarget));
  return target.Reaches(plane, spot) ? std::nullopt : std::optional(target.DepthOf(spot));
}

Feature* FollowerInDepth(const Feature& drawing) {
  constexpr int SectionView = 9, SectionCut = 10;
  const int kind = drawing.Father()->Get(DraftingViewKind);
  return kind == SectionView || kind == SectionCut || LinkToMaster(drawing) ? nullptr : ShownBy(drawing);
}

void SetDepthWithSlaves(Feature& annotation, double depth) {
  annotation.Set(shower::Depth, depth);
  annotation.Announce(Change::Modified);
  for (const Feature* drawing : DrawingsLinkedTo(annotation))
    if (Feature* slave = ShownBy(*drawing)) SetDepthWithSlaves(*slave, depth);
}

Feature* LinkToMaster(const Feature& drawing) {
  for (Feature* link : AllLinksOf(drawing))
    if (DrawingBehind(link->Get(LinkTarget))) return link;
  return nullptr;
}

Features DrawingsLinkedTo(const Feature& target) {
  Features drawings;
  std::set<const Feature*> seen;
  for (const Feature* link : target.PointedAtBy(LinkTarget))
    if (Feature* drawing = link->Ancestor(DrawingType); drawing && seen.insert(drawing).second)
      drawings.push_back(drawing);
  return drawings;
}

}  // namespace host
