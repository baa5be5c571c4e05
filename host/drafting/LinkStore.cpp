// A link remembers where it held when it last looked. Following is the difference to where that place is now, so a
// drawing can be moved freely, and following twice, or after an undo, writes nothing.

#include <algorithm>
#include <cmath>
#include <map>
#include <set>
#include <tuple>

#include "component/Session.h"
#include "drafting/Clearance.h"
#include "drafting/Crowding.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLineUp.h"
#include "drafting/Drawing.h"
#include "drafting/DrawingDepth.h"
#include "drafting/Growth.h"
#include "drafting/LeaderStore.h"
#include "drafting/ShowerKeys.h"
#include "drafting/Stand.h"
#include "drafting/TextStore.h"
#include "geometry/Shape.h"
#include "math/Segment.h"
#include "model/Archive.h"
#include "model/Settling.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

constexpr Attribute<int> HeldMember{"HeldMember"};          // of a support of several faces
constexpr Attribute<QORMathVector> PlaceOnTarget{"Place"};  // in the own axes of that face, or of the target
constexpr Attribute<double> HeldDepth{"HeldDepth"};         // from the plane of the view
constexpr Attribute<QORMathPoint2D> HeldPoint{"HeldPoint"};
constexpr Attribute<Sight> HeldSight{"HeldSight"};
// Where the drawing was put, and where following has left it since.
struct Journey {
  QORMathPoint2D from, to;
};
constexpr Attribute<Journey> JourneyOfDrawing{"Journey"};
constexpr Attribute<double> HeldAngle{"HeldAngle"};
constexpr Attribute<double> AngleWhenLinked{"AngleWhenLinked"};
// Of a leader with an orientation link: its end as seen from the drawing's position, and the way it runs there.
constexpr Attribute<QORMathVector2D> EndOffset{"EndOffset"};
constexpr Attribute<QORMathVector2D> EndDirection{"EndDirection"};
// Of a leader that a symbol only has because it couldn't be read on its surface: how far off that it was put.
constexpr Attribute<double> LiftedBy{"LiftedBy"};
const UndeclaredKeys ofLeaders{&LiftedBy};

bool IsOfLeader(const Feature& link) { return link.Father()->Is(LeaderType); }

// A roughness symbol without a leader.
bool StandsOnTarget(const Feature& link) {
  const Feature& drawing = DrawingAbove(link);
  return drawing.Is(RoughnessDrawingType) && drawing.Items(LeadersOf).empty() &&
         Feature::Of(link.Get(LinkTarget), TTRSType);
}

struct Spot {
  QORMathPoint point;
  QORMathVector outward;
};

// Across a curve there are two ways. The faces beside it tell which one leads away from the material.
QORMathVector OutwardAcross(const Shape& curve, const std::vector<Shape>& faces, const QORMathPoint& point,
                            const QORMathVector& sight) {
  const QORMathVector across = curve.Is(Shape::Kind::Line) ? sight ^ curve.Direction() : curve.OutwardAt(point);
  QORMathVector outward;
  for (const Shape& face : faces) outward = outward + face.OutwardAt(point);
  return across * outward < -QORFunctionEpsg() ? -across : across;
}

QORMathPoint SeenOnShapes(const std::vector<Shape>& shapes, const QORMathLine& sight) {
  std::optional<QORMathPoint> best;
  for (const Shape& shape : shapes)
    if (const QORMathPoint seen = shape.SeenAlong(sight); !best || IsSeenNearer(sight, seen, *best)) best = seen;
  return *best;
}

int MemberSeenAlong(const QORMathLine& sight, Feature& ttrs) {
  const auto members = ShapesByMemberOf(ttrs);
  int best = 0;
  std::optional<QORMathPoint> point;
  for (int member = 0; member < std::ssize(members); ++member) {
    if (members[member].empty()) continue;
    const QORMathPoint seen = SeenOnShapes(members[member], sight);
    if (point && !IsSeenNearer(sight, seen, *point)) continue;
    point = seen;
    best = member;
  }
  return best;
}

// A place on the box of a drawing, as shares of its width and height: so it stays there when the text grows.
QORMathPoint2D PointInBox(const DrawingBox& box, const QORMathVector& place) {
  return box[0] + (box[1] - box[0]) * place.x + (box[2] - box[0]) * place.y;
}

QORMathVector PlaceInBox(const DrawingBox& box, const QORMathPoint2D& point) {
  const QORMathVector2D width = box[1] - box[0], height = box[2] - box[0], way = point - box[0];
  return {way * width / (width * width), way * height / (height * height), 0};
}

QORMathVector OnOutlineOf(const DrawingBox& box, const QORMathPoint2D& point) {
  const QORMathPoint2D corners[] = {box[0], box[1], box[3], box[2], box[0]};
  Points2D onSides;
  for (int side = 0; side < 4; ++side) onSides.push_back(Segment2D{corners[side], corners[side + 1]}.Nearest(point));
  return PlaceInBox(box, std::ranges::min(onSides, {}, [&](const auto& each) { return each.DistanceTo(point); }));
}

// The nearest of its corners, the middles of its sides and its centre.
QORMathVector MarkedPlaceIn(const DrawingBox& box, const QORMathPoint2D& point) {
  const QORMathVector place = PlaceInBox(box, point);
  const auto nearest = [](double share) { return std::round(std::clamp(share, 0.0, 1.0) * 2) / 2; };
  return {nearest(place.x), nearest(place.y), 0};
}

// What a link holds on, geometry or another drawing, as the link's own drawing sees it. A place on geometry is a point
// in the own axes of that.
class Target {
public:
  explicit Target(const Feature& link)
      : format_(FormatWhenPlaced(DrawingAbove(link))),
        link_(link),
        feature_(link.Get(LinkTarget)),
        drawing_(DrawingBehind(feature_)),
        plane_(PlaneOfDrawing(DrawingAbove(link))) {
    if (drawing_ || !feature_ || !feature_->Is(TTRSType)) return;
    const Features members = RGEsOf(*feature_);
    const int held = link.Get(HeldMember);
    member_ = held < std::ssize(members) ? members[held] : nullptr;
    shapes_ = member_ ? Referent::Of(*member_).Shapes() : ShapesOf(*feature_);
    if (member_) facesBeside_ = Referent::Of(*member_).FacesBeside();
    if (!shapes_.empty()) axes_ = member_ ? *AxesOf(*member_) : shapes_.front().frame;
  }

  bool Resolves() const { return drawing_ || !shapes_.empty(); }

  std::optional<QORMathPoint2D> Centre() const {
    const bool isRound = !shapes_.empty() && shapes_.front().HasAxis() && shapes_.front().Dimension() == 2;
    return isRound ? std::optional(plane_.To2D(shapes_.front().Centre())) : std::nullopt;
  }

  // Where the user sees it at that point. A symbol that stands on it does so where it meets the plane.
  QORMathVector PlaceAt(const QORMathPoint2D& point) const {
    const auto met = StandsOnTarget(link_) ? FootholdInPlane(*feature_, plane_, plane_.To3D(point)) : std::nullopt;
    if (!drawing_) return PlaceOf(met ? *met : SeenOnShapes(shapes_, SightThrough(point)));
    if (HoldsOnLine(link_)) return PlaceOnLine(InTarget(point));
    const DrawingBox box = BoxOfDrawing(*drawing_);
    if (IsOfLeader(link_)) return OnOutlineOf(box, InTarget(point));
    const QORMathVector place = MarkedPlaceIn(box, InTarget(point) - BesideLine());
    return HasSteppedAside() ? QORMathVector(place.y, 1 - place.x, 0) : place;
  }

  Spot At(const QORMathVector& place) const {
    if (drawing_) return {PlaneOfDrawing(*drawing_).To3D(PointOnDrawing(place)), OutwardInBox(place)};
    if (const auto endOn = DrawingKind::Of(DrawingAbove(link_)).endOn)
      if (const auto end = endOn(*feature_)) return {*end};
    const QORMathPoint wanted = axes_.AtDepth(place.z).To3D(QORMathPoint2D(place.x, place.y));
    const Shape& shape = *NearestOf(shapes_, wanted);
    const QORMathPoint point = OnMaterial(member_ ? *member_ : *feature_, shape.NearestWithin(wanted));
    return {point, shape.Dimension() == 1 ? OutwardAcross(shape, facesBeside_, point, plane_.GetNormal())
                                          : shape.OutwardAt(point)};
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

  // How it sees the view of a drawing that turns with it.
  Sight SightOfView() const {
    const Feature& own = DrawingAbove(link_);
    if (!drawing_) return {plane_, facesBeside_.empty() ? axes_ : facesBeside_.front().frame};
    const bool isInLine = StandsInLine(own);
    if (drawing_->Father() != own.Father() || !(isInLine || IsOneWithMaster(own))) return {};
    if (isInLine && AlongLineOf(*drawing_).Norm() == 0) return {};
    const QORMathVector2D reading = DirectionOfDrawing(*drawing_);
    const QORMathVector2D along = isInLine            ? AlongLineOf(*drawing_)
                                  : HasSteppedAside() ? reading.Turned(QORPI / 2)
                                                      : reading;
    const QORMathVector2D first = isInLine ? WayOffLine(link_.Get(PlaceOnTarget)) : along;
    return {plane_, {plane_.GetOrigin(), plane_.To3D(first), plane_.To3D(along.Turned(QORPI / 2))}};
  }

  // In degrees. Geometry that lies flat in the plane shows no direction.
  std::optional<double> AngleAt(const Spot& spot) const {
    const QORMathVector2D direction =
        plane_.To2D(drawing_ ? PlaneOfDrawing(*drawing_).To3D(DirectionOfDrawing(*drawing_)) : spot.outward);
    if (direction.Norm() < QORFunctionEpsg()) return std::nullopt;
    return QORMathVector2D(1, 0).GetAngleTo(direction) * QORRadianToDegree;
  }

  // Where the line through the point meets the target's tangent; the nearest place when it runs along that.
  Spot Along(const QORMathPoint2D& point, const QORMathVector2D& direction) const {
    const Spot nearest = At(PlaceAt(point));
    const QORMathVector2D normal = plane_.To2D(nearest.outward).Normalized();
    if (std::abs(direction * normal) < QORGetDefaultTolerance().distance) return nearest;
    return At(PlaceAt(point + direction * ((PointOf(nearest) - point) * normal / (direction * normal))));
  }

private:
  QORMathLine SightThrough(const QORMathPoint2D& point) const { return {plane_.To3D(point), plane_.GetNormal()}; }
  QORMathPoint2D InTarget(const QORMathPoint2D& point) const {
    return PlaneOfDrawing(*drawing_).To2D(plane_.To3D(point));
  }
  QORMathVector PlaceOf(const QORMathPoint& point) const {
    const QORMathPoint2D inPlane = axes_.To2D(point);
    return {inPlane.x, inPlane.y, axes_.DepthOf(point)};
  }

  QORMathPoint2D PointOnDrawing(const QORMathVector& place) const {
    if (HoldsOnLine(link_)) return PointOnLine(place);
    const DrawingBox box = BoxOfDrawing(*drawing_);
    if (HasSteppedAside()) return PointInBox(box, {1 - place.y, place.x, 0});
    return PointInBox(box, place) + (place.x == 0.5 ? BesideLine() : QORMathVector2D());
  }

  // What hangs below the value, and points past that at the line, would lie on a line that runs upright. There it has
  // gone round the value by a quarter.
  bool HasSteppedAside() const { return PointsPastValue(DrawingAbove(link_)) && IsLineUpright(); }

  // A text that begins below the middle of the value begins beside such a line.
  QORMathVector2D BesideLine() const {
    const Feature& own = DrawingAbove(link_);
    const bool beginsThere = !IsOfLeader(link_) && link_.Get(LinkAnchorCode) == QORAnchorDimensionValue &&
                             !IsCentred(own) && !PointsPastValue(own);
    return beginsThere && IsLineUpright() ? DirectionOfDrawing(*drawing_) * GapToLine : QORMathVector2D();
  }

  bool IsLineUpright() const {
    const QORMathVector2D line = AlongLineOf(*drawing_);
    const Sight held = link_.Get(HeldSight);
    // While the line can't be drawn, it stays.
    const double ahead = line.Norm() > 0 ? line * DirectionOfDrawing(*drawing_) : held.IsUnknown() ? 1 : held.right.x;
    return std::abs(ahead) < std::sqrt(0.5) - QORFunctionEpsg();
  }

  // While the line can't be drawn, what holds on it stays.
  QORMathPoint2D PointOnLine(const QORMathVector& place) const {
    if (!FigureOf(*drawing_)) return InTarget(HeldPointOf(link_));
    const QORMathPoint2D middle = DimensionLineOf(*drawing_)[1];
    const int anchor = link_.Get(LinkAnchorCode);
    if (anchor != QORAnchorExtensionLine && anchor != QORAnchorDimensionLineEnd) return middle;
    if (IsOfLeader(link_)) return EndOfLine(*drawing_, InTarget(DrawingAbove(link_).Get(DrawingPosition)) - middle);
    return StartOfExtension(*drawing_, WayOffLine(place));
  }

  // One end of the dimension line, and whether the value stands there.
  QORMathVector PlaceOnLine(const QORMathPoint2D& point) const {
    const QORMathVector2D along = AlongLineOf(*drawing_);
    const bool isFirst = (point - DimensionLineOf(*drawing_)[1]) * along < 0;
    return {isFirst ? 0.0 : 1, HasValueBeyond(*drawing_, isFirst ? -along : along) ? 1.0 : 0, 0};
  }

  // What stands at an end goes to the other one when the value comes there.
  QORMathVector2D WayOffLine(const QORMathVector& place) const {
    const QORMathVector2D way = AlongLineOf(*drawing_) * (place.x > 0 ? 1 : -1);
    return place.y == 0 && HasValueBeyond(*drawing_, way) ? -way : way;
  }

  QORMathVector OutwardInBox(const QORMathVector& place) const {
    const auto side = [](double share) { return share < QOREpsg ? -1 : share > 1 - QOREpsg ? 1 : 0; };
    const QORMathVector2D along = DirectionOfDrawing(*drawing_);
    return PlaneOfDrawing(*drawing_).To3D(along * side(place.x) + along.Turned(QORPI / 2) * side(place.y));
  }

  const NumberFormatInForce format_;
  const Feature& link_;
  Feature* feature_;
  Feature* member_ = nullptr;
  const Feature* drawing_;
  QORMathPlane plane_;
  std::vector<Shape> shapes_, facesBeside_;
  QORMathPlane axes_;
};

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

// Above -180 up to 180.
double WithinHalfTurn(double degrees) {
  const double rest = std::remainder(degrees, 360);
  return rest > QORFunctionEpsg() - 180 ? rest : rest + 360;
}

// Under its master it is read as that is. The angle of what has an orientation link is left to that.
void TurnAlong(Feature& drawing, const QORMathPoint2D& former, const QORMathPoint2D& now, const Turn& turn) {
  const bool hasOwnAngle = AngleLinkOf(drawing);
  if (!turn.IsNone() && !hasOwnAngle && (!LinkToMaster(drawing) || StandsInLine(drawing) || PointsPastValue(drawing)))
    return Stand(drawing, former).Take(now, turn);
  const QORMathPoint2D position = drawing.Get(DrawingPosition);
  MoveDrawing(drawing, now + turn(position - former) - position);
  if (!hasOwnAngle)
    TurnDrawingTo(drawing, WithinHalfTurn(drawing.Get(DrawingAngle) + turn.Angle() * QORRadianToDegree));
}

bool FollowWithPosition(Feature& link, const Target& target) {
  const QORMathPoint2D former = link.Get(HeldPoint), now = target.PointOf(target.At(link.Get(PlaceOnTarget)));
  const Turn turn = link.Get(HeldSight).To(target.SightOfView());
  if (!Differ(now, former) && turn.IsNone()) return false;
  Feature& drawing = *link.Father();
  TakeBackDetour(drawing);
  const QORMathPoint2D position = drawing.Get(DrawingPosition);
  Journey journey = link.Get(JourneyOfDrawing);
  if (!link.Find(JourneyOfDrawing) || Differ(position, journey.to)) journey = {position, position};
  TurnAlong(drawing, former, now, turn);
  link.Set(HeldPoint, now);
  if (!turn.IsNone()) link.Set(HeldSight, link.Get(HeldSight).After(turn));
  link.Set(JourneyOfDrawing, {journey.from, drawing.Get(DrawingPosition)});
  NoteMoved(drawing);
  const bool isBack = !Differ(drawing.Get(DrawingPosition), journey.from);
  const Feature* master = MasterBehind(link);
  if (!isBack && !StandsOnTarget(link) && (!master || IsCarried(*master))) NoteCarried(drawing);
  return true;
}

// On geometry that lies flat in the plane a drawing turns as that does, but is never read upside down.
double AngleOnFlat(const Feature& link, const Target& target) {
  const Turn turn = link.Get(HeldSight).To(target.SightOfView());
  const double degrees = turn.Angle() * QORRadianToDegree;
  return link.Get(AngleWhenLinked) + (turn.IsOver() ? std::remainder(degrees, 180) : degrees);
}

// Other links have to follow first.
struct TurnedOnTarget : std::map<unsigned, Feature*> {};  // by their numbers

void StandReadably() {
  for (const auto& [number, drawing] : std::exchange(InSession<TurnedOnTarget>(), {}))
    if (drawing->Father()) StandReadablyOnTarget(*drawing);
}

bool FollowWithAngle(Feature& link, const Target& target) {
  const std::optional<double> seen = target.AngleAt(target.At(link.Get(PlaceOnTarget)));
  const double now = seen ? *seen : AngleOnFlat(link, target), former = link.Get(HeldAngle);
  if (std::abs(std::remainder(now - former, 360)) <= QORFunctionEpsg()) return false;
  Feature& drawing = *link.Father();
  if (AngleLinkOf(drawing)) TurnDrawingTo(drawing, WithinHalfTurn(drawing.Get(DrawingAngle) + now - former));
  link.Set(HeldAngle, now);
  if (drawing.Is(RoughnessDrawingType) && AfterUpdate(&StandReadably))
    InSession<TurnedOnTarget>().try_emplace(drawing.Number(), &drawing);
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
  if (link.Is(OrientationLinkType)) {
    const std::optional<double> seen = target.AngleAt(spot);
    link.Set(HeldAngle, seen ? *seen : AngleOnFlat(link, target));
    if (!link.Get(HeldSight).IsUnknown()) return;
    link.Set(AngleWhenLinked, link.Get(HeldAngle));
  }
  link.Set(HeldSight, target.SightOfView());
}

void HoldLikeLink(Feature& link, const Feature& other) {
  link.Set(HeldMember, other.Get(HeldMember));
  link.Set(PlaceOnTarget, other.Get(PlaceOnTarget));
  if (const Target target(link); target.Resolves()) NoteHold(link, target, target.At(link.Get(PlaceOnTarget)));
}

// The link of its first arrow onto the same geometry. Its own position link holds where that does, so that the drawing
// keeps its distance from the arrow.
const Feature* ArrowLinkOf(const Feature& drawing, const Feature* geometry) {
  for (const Feature* leader : drawing.Items(LeadersOf))
    if (const Feature* link = LinkOf(*leader, PositionLinkType); link && link->Get(LinkTarget) == geometry)
      return geometry && geometry->Is(TTRSType) ? link : nullptr;
  return nullptr;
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

void StandOffSurface(Feature& drawing, Feature& leader, double outward) {
  constexpr double Distance = 20;
  const QORMathPoint2D end = leader.Get(LeaderPoints).front();
  const QORMathVector2D off = QORMathVector2D(Distance, 0).Turned(outward * QORDegreeToRadian);
  MoveDrawing(drawing, end + off - drawing.Get(DrawingPosition));
  StepAside(drawing, WaysAroundHook(drawing, off));
  leader.Set(LiftedBy, (drawing.Get(DrawingPosition) - end).Norm());
}

// On a surface that looks down or to the right, a symbol could not be read from below or from the right.
void StandOnLeader(Feature& drawing, Feature& target, double outward) {
  Feature& leader = AddLeader(drawing, drawing.Get(DrawingPosition));
  MakeLink(leader, PositionLinkType, target, QORAnchorOwnPoint);
  TurnDrawingTo(drawing, 0);
  StandOffSurface(drawing, leader, outward);
}

// Not once the user has put the symbol elsewhere, or given it further leaders or bends.
bool IsLiftedAsGiven(const Feature& drawing) {
  const auto leaders = drawing.Items(LeadersOf);
  if (leaders.size() != 1 || !leaders.front()->Find(LiftedBy) || leaders.front()->Get(LeaderPoints).size() != 1)
    return false;
  const QORMathVector2D off = drawing.Get(DrawingPosition) - leaders.front()->Get(LeaderPoints).front();
  const GivenPlace given = drawing.Get(PlaceGiven);
  const bool hasTurned = drawing.Find(PlaceGiven) && QORIsNoLength((off - given.taken).Norm());
  return QORIsNoLength((hasTurned ? given.toPosition : off).Norm() - leaders.front()->Get(LiftedBy));
}

// Outside the material; nothing where the view looks at the surface.
std::optional<double> AngleOnTarget(const Feature& link) {
  const Target target(link);
  const auto outward = target.Resolves() ? target.AngleAt(target.At(link.Get(PlaceOnTarget))) : std::nullopt;
  return outward ? std::optional(WithinHalfTurn(*outward - 90)) : std::nullopt;
}

// Along the surface on which it stands. Without room there it gets a leader.
bool SlidesAside(Feature& drawing, const Feature& link, const QORMathVector2D& outward) {
  const QORMathPoint2D former = drawing.Get(DrawingPosition);
  const std::vector<Way> ways = WaysBeside(outward);
  StepAside(drawing, {ways.front(), ways.back()});
  const QORMathPoint2D position = drawing.Get(DrawingPosition);
  const Target target(link);
  if (!Differ(target.PointOf(target.At(target.PlaceAt(position))), position) && IsClear(drawing)) return true;
  MoveDrawing(drawing, former - position);
  StandOnLeader(drawing, *link.Get(LinkTarget), QORMathVector2D(1, 0).GetAngleTo(outward) * QORRadianToDegree);
  return false;
}

// Then the material lies on the other side of its hook.
bool ShowsWayOff(const Feature& drawing) {
  const Feature* link = GuidingLinkOf(drawing);
  if (!link || MasterBehind(*link)) return false;
  const QORMathVector outward = Target(*link).At(link->Get(PlaceOnTarget)).outward;
  return PlaneOfDrawing(drawing).To2D(outward).Norm() > QORFunctionEpsg();
}

bool IsReadableAt(double degrees) { return degrees > QORFunctionEpsg() - 90 && degrees < 90 + QORFunctionEpsg(); }

}  // namespace

const LateType DrawingLinkType{{.name = "QORDrawingLink",
                                .keys = {&LinkTarget, &LinkAnchorCode, &LinkFollows, &HeldMember, &PlaceOnTarget,
                                         &HeldDepth, &HeldPoint, &HeldSight, &JourneyOfDrawing},
                                .update = &Follow,
                                .shallowInput = &TTRSType}};
const LateType PositionLinkType{{.name = "QORPositionLink", .base = &DrawingLinkType}};
const LateType OrientationLinkType{{.name = "QOROrientationLink",
                                    .base = &DrawingLinkType,
                                    .keys = {&HeldAngle, &AngleWhenLinked, &EndOffset, &EndDirection}}};

bool HoldsOnLine(const Feature& link) {
  const Feature* master = MasterBehind(link);
  const int anchor = link.Get(LinkAnchorCode);
  if (!master || !master->Is(DimensionDrawingType) || anchor == QORAnchorDimensionValue) return false;
  return IsOfLeader(link) || anchor == QORAnchorExtensionLine || anchor >= QORAnchorDimensionLine;
}

bool StandsInLine(const Feature& drawing) {
  const Feature* link = LinkOf(drawing, PositionLinkType);
  return link && HoldsOnLine(*link);
}

bool PointsPastValue(const Feature& drawing) {
  const Feature* link = LinkOf(drawing, PositionLinkType);
  const Feature* master = link && link->Get(LinkAnchorCode) == QORAnchorDimensionValue ? MasterBehind(*link) : nullptr;
  const Features leaders = drawing.Get(LeadersOf);
  const Feature* arrow = master && !leaders.empty() ? LinkOf(*leaders.front()) : nullptr;
  return arrow && MasterBehind(*arrow) == master && HoldsOnLine(*arrow) &&
         arrow->Get(LinkAnchorCode) == QORAnchorDimensionLineEnd;
}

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
  if (!ofLeader) NoteExtent(holder);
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
  Feature& drawing = DrawingAbove(link);
  const Feature* arrow = ArrowLinkOf(drawing, link.Get(LinkTarget));
  if (arrow && &link == LinkOf(drawing, PositionLinkType)) return HoldLikeLink(link, *arrow);

  Feature* support = Feature::Of(link.Get(LinkTarget), TTRSType);
  const QORMathPlane plane = PlaneOfDrawing(drawing);
  link.Set(HeldSight, {});
  link.Set(HeldMember, support ? MemberSeenAlong({plane.To3D(point), plane.GetNormal()}, *support) : 0);
  const Target target(link);
  QORMathPoint2D held = point;
  if (target.Resolves()) {
    link.Set(PlaceOnTarget, target.PlaceAt(point));
    const Spot spot = target.At(link.Get(PlaceOnTarget));
    held = target.PointOf(spot);
    NoteHold(link, target, spot);
  }
  if (!IsOfLeader(link)) return link.Set(HeldPoint, held);
  SetLeaderPoint(*link.Father(), 1, held);
  if (link.Is(OrientationLinkType)) NoteDirection(link);
  Feature* own = LinkOf(drawing, PositionLinkType);
  if (own && arrow == &link && own->Get(LinkTarget) == link.Get(LinkTarget)) HoldLikeLink(*own, link);
}

void StandToDimensionLike(const Feature& original, Feature& copy) {
  const Feature& from = *LinkOf(original, PositionLinkType);
  Feature& link = *LinkOf(copy, PositionLinkType);
  MoveDrawing(copy, original.Get(DrawingPosition) - copy.Get(DrawingPosition));
  link.Set(PlaceOnTarget, from.Get(PlaceOnTarget));
  link.Set(HeldPoint, from.Get(HeldPoint));
  link.Set(HeldSight, from.Get(HeldSight));
  FollowLinks(copy);
}

void HoldBesideMaster(Feature& drawing) {
  if (Feature* link = OwnLinkToMaster(drawing)) HoldLinkAt(*link, drawing.Get(DrawingPosition));
}

void PutOnTarget(Feature& drawing) {
  Feature* link = LinkOf(drawing, PositionLinkType);
  if (!link || !StandsOnTarget(*link)) return;
  SlideLinkTo(*link, drawing.Get(DrawingPosition));
  MoveDrawing(drawing, link->Get(HeldPoint) - drawing.Get(DrawingPosition));
}

void ReturnToTarget(Feature& drawing) {
  PutOnTarget(drawing);
  const Feature* link = LinkOf(drawing, OrientationLinkType);
  const auto degrees = link && StandsOnTarget(*link) ? AngleOnTarget(*link) : std::nullopt;
  if (degrees) TurnDrawingTo(drawing, *degrees);
}

void StandOnTarget(Feature& drawing) {
  const Feature* link = LinkOf(drawing, OrientationLinkType);
  const auto degrees = link && StandsOnTarget(*link) ? AngleOnTarget(*link) : std::nullopt;
  if (!degrees) return;
  IsReadableAt(*degrees) ? TurnDrawingTo(drawing, *degrees)
                         : StandOnLeader(drawing, *link->Get(LinkTarget), *degrees + 90);
}

void StandReadablyOnTarget(Feature& drawing) {
  const Feature* link = drawing.Is(RoughnessDrawingType) ? LinkOf(drawing, OrientationLinkType) : nullptr;
  const auto degrees = link && !MasterBehind(*link) ? AngleOnTarget(*link) : std::nullopt;
  if (!degrees) return;
  const bool isReadable = IsReadableAt(*degrees);
  if (StandsOnTarget(*link)) return isReadable ? void() : StandOnTarget(drawing);
  if (!IsLiftedAsGiven(drawing)) return;
  Feature& leader = *drawing.Items(LeadersOf).front();
  if (!isReadable) return StandOffSurface(drawing, leader, *degrees + 90);
  MoveDrawing(drawing, leader.Get(LeaderPoints).front() - drawing.Get(DrawingPosition));
  leader.Remove();
  ReturnToTarget(drawing);
}

bool MakeRoomOnTarget(Feature& drawing, const QORMathVector2D& outward) {
  const Feature* link = LinkOf(drawing, PositionLinkType);
  if (!link || !StandsOnTarget(*link)) return false;
  if (SlidesAside(drawing, *link, outward)) PutOnTarget(drawing);
  return true;
}

bool StepAsideOnLink(Feature& drawing) {
  const Feature* link = GuidingLinkOf(drawing);
  if (!link) return false;
  if (StandsInLine(drawing)) {
    const QORMathVector2D along = AlongLineOf(*MasterBehind(*OwnLinkToMaster(drawing)));
    const bool isBack = (MiddleOf(drawing) - HeldPointOf(*OwnLinkToMaster(drawing))) * along < 0;
    StepAside(drawing, {{isBack ? -along : along}}, Nearby);
    return true;
  }
  const QORMathVector2D outward = WayOffTarget(*link);
  if (StandsOnTarget(*link)) return SlidesAside(drawing, *link, outward);
  StepAside(drawing, WaysAroundHook(drawing, outward), Nearby);
  return true;
}

void SlideLinkTo(Feature& link, const QORMathPoint2D& point) {
  const QORMathPlane plane = PlaneOfDrawing(DrawingAbove(link));
  Feature* geometry = Feature::Of(link.Get(LinkTarget), TTRSType);
  const auto met = geometry ? PointMetInPlane(*geometry, plane, plane.To3D(point)) : std::nullopt;
  HoldLinkAt(link, met ? plane.To2D(*met) : point);
  Feature* orientation = LinkOf(*link.Father(), OrientationLinkType);
  if (!orientation || orientation == &link || orientation->Get(LinkTarget) != link.Get(LinkTarget)) return;
  orientation->Set(HeldMember, link.Get(HeldMember));
  orientation->Set(PlaceOnTarget, link.Get(PlaceOnTarget));
  Follow(*orientation);
}

std::vector<Way> WaysAroundHook(const Feature& drawing, const QORMathVector2D& outward) {
  std::vector<Way> ways = WaysBeside(outward);
  const std::optional<QORMathPoint2D> hook = HookOf(drawing);
  const QORMathVector2D off = outward.Normalized();
  if (hook && !ShowsWayOff(drawing))
    ways.push_back({.direction = -off, .start = off * (2 * ((*hook - StandingPointOf(drawing, off)) * off))});
  return ways;
}

QORMathPoint2D HeldPointOf(const Feature& link) {
  return IsOfLeader(link) ? PointOfHolder(*link.Father()) : link.Get(HeldPoint);
}

QORMathVector2D WaySeenIn(const QORMathPlane& plane, const QORMathVector& outward) {
  const QORMathVector2D seen = plane.To2D(outward);
  return seen.Norm() > QORFunctionEpsg() ? seen.Normalized() : QORMathVector2D(0, 1);
}

QORMathVector2D WayOffTarget(const Feature& link) {
  return WaySeenIn(PlaneOfDrawing(DrawingAbove(link)), Target(link).At(link.Get(PlaceOnTarget)).outward);
}

QORMathVector2D WayOffSupport(const Feature& drawing, const QORMathPoint2D& point) {
  const Feature* annotation = ShownBy(drawing);
  const Features supports = annotation ? annotation->Get(shower::Supports) : Features();
  const std::vector<Shape> shapes = supports.empty() ? std::vector<Shape>() : ShapesOf(*supports.front());
  const QORMathPlane plane = PlaneOfDrawing(drawing);
  const Shape* shape = NearestOf(shapes, plane.To3D(point));
  return shape ? WaySeenIn(plane, shape->OutwardAt(shape->NearestWithin(plane.To3D(point)))) : QORMathVector2D();
}

std::optional<QORMathPoint2D> CentreOfHold(const Feature& link) { return Target(link).Centre(); }

double HeldDepthOf(const Feature& link) { return link.Get(HeldDepth); }

void MirrorHold(Feature& link) {
  const QORMathVector place = link.Get(PlaceOnTarget);
  if (MasterBehind(link)) link.Set(PlaceOnTarget, QORMathVector(1 - place.x, place.y, place.z));
}

bool LinkResolves(const Feature& link) { return Target(link).Resolves(); }

void FollowLinks(Feature& drawing) {
  GrowAwayFromHook(drawing);
  for (Feature* link : AllLinksOf(drawing)) Follow(*link);
}

void SettleLinks(Feature& drawing) {
  for (Feature* link : AllLinksOf(drawing))
    if (const Target target(*link); target.Resolves()) NoteHold(*link, target, target.At(link->Get(PlaceOnTarget)));
  FollowLinks(drawing);
}

std::optional<QORMathPoint2D> HookOf(const Feature& drawing) {
  if (drawing.Is(DimensionDrawingType)) return std::nullopt;
  if (StandsInLine(drawing)) return HeldPointOf(*OwnLinkToMaster(drawing));
  const auto leaders = drawing.Items(LeadersOf);
  if (!leaders.empty()) return leaders.front()->Get(LeaderPoints).front();
  const Feature* link = OwnLinkToMaster(drawing) ? nullptr : LinkOf(drawing, PositionLinkType);
  return link ? std::optional(HeldPointOf(*link)) : std::nullopt;
}

const Feature* GuidingLinkOf(const Feature& drawing) {
  for (const Feature* leader : drawing.Items(LeadersOf))
    if (const Feature* link = LinkOf(*leader); link && LinkResolves(*link)) return link;
  const Feature* own = LinkOf(drawing, PositionLinkType);
  return own && LinkResolves(*own) ? own : nullptr;
}

const Feature* AngleLinkOf(const Feature& drawing) {
  const Feature* link = LinkOf(drawing, OrientationLinkType);
  const bool isLifted = link && drawing.Is(RoughnessDrawingType) && !MasterBehind(*link) && !StandsOnTarget(*link);
  return isLifted ? nullptr : link;
}

std::optional<double> DepthToReachTarget(const Feature& link, const QORMathPlane& plane) {
  const Target target(link);
  if (!target.Resolves() || !link.Get(LinkTarget)->Is(TTRSType)) return std::nullopt;
  const Spot spot = target.At(link.Get(PlaceOnTarget));
  return target.Reaches(plane, spot) ? std::nullopt : std::optional(target.DepthOf(spot));
}

void SetDepthWithSlaves(Feature& annotation, double depth) {
  annotation.Set(shower::Depth, depth);
  annotation.Announce(Change::Modified);
  for (const Feature* drawing : DrawingsLinkedTo(annotation))
    if (Feature* slave = ShownBy(*drawing)) SetDepthWithSlaves(*slave, depth);
}

Feature* MasterBehind(const Feature& link) { return DrawingBehind(link.Get(LinkTarget)); }

Feature* LinkToMaster(const Feature& drawing) {
  for (Feature* link : AllLinksOf(drawing))
    if (MasterBehind(*link)) return link;
  return nullptr;
}

Feature* OwnLinkToMaster(const Feature& drawing) {
  Feature* link = LinkOf(drawing, PositionLinkType);
  return link && MasterBehind(*link) ? link : nullptr;
}

bool IsOneWithMaster(const Feature& drawing) {
  const Features leaders = AllLeadersOf(drawing);
  return OwnLinkToMaster(drawing) && std::ranges::all_of(leaders, [](const Feature* leader) {
           const Feature* link = LinkOf(*leader);
           return link && MasterBehind(*link);
         });
}

bool HasPlaceBesideMaster(const Feature& drawing) { return OwnLinkToMaster(drawing); }

Features GroupOf(Feature& drawing, bool (*belongs)(const Feature&)) {
  Features group{&drawing};
  for (std::size_t each = 0; each < group.size(); ++each)
    if (const Feature* annotation = ShownBy(*group[each]))
      for (Feature* slave : DrawingsLinkedTo(*annotation))
        if (belongs(*slave) && !std::ranges::count(group, slave)) group.push_back(slave);
  return group;
}

Features WithHanging(Feature& drawing) {
  return GroupOf(drawing, [](const Feature&) { return true; });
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
