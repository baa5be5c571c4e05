#include "drafting/SymbolOnSurface.h"

#include <algorithm>
#include <map>
#include <ranges>

#include "component/Session.h"
#include "drafting/ArrowEnds.h"
#include "drafting/Clearance.h"
#include "drafting/Crowding.h"
#include "drafting/Drawing.h"
#include "drafting/DrawingDepth.h"
#include "drafting/Hook.h"
#include "drafting/InTheWay.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/RoomForArrow.h"
#include "drafting/Stand.h"
#include "drafting/TargetOfLink.h"
#include "drafting/TextStore.h"
#include "geometry/Extent.h"
#include "geometry/PartsNear.h"
#include "geometry/ProductStore.h"
#include "model/Archive.h"
#include "model/Settling.h"
#include "ttrs/RGEStore.h"
#include "ttrs/SeenFace.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// Of a leader that a symbol only has because it couldn't be read on its surface: how far off that it was put.
constexpr Attribute<double> LiftedBy{"LiftedBy"};
// Of the orientation link of a symbol that can't be read on its surface, or has no room there, but stands there since
// the user has taken its leader away.
constexpr Attribute<bool> StandsAsAsked{"StandsAsAsked"};
const UndeclaredKeys ofLifting{&LiftedBy, &StandsAsAsked};

void StandOffSurface(Feature& drawing, Feature& leader, Feature& target, double outward) {
  constexpr double Distance = 20;
  const QORMathPoint2D end = leader.Get(LeaderPoints).front();
  const double distance = IsSeenAsHole(target, PlaneOfDrawing(drawing)) ? -Distance : Distance;
  const QORMathVector2D off = QORMathVector2D(distance, 0).Turned(outward * QORDegreeToRadian);
  MoveDrawing(drawing, end + off - drawing.Get(DrawingPosition));
  Feature& link = *LinkOf(leader);
  if (!HoldsWhereClicked(link)) FindRoomForArrow(drawing, link);
  MakeRoom(drawing, WayOffTarget(link));
}

void StandOnLeader(Feature& drawing, Feature& target, double outward) {
  const Feature* own = LinkOf(drawing, PositionLinkType);
  const std::optional<QORMathPoint> clicked = own ? PointClickedFor(*own) : std::nullopt;
  Feature& leader = AddLeader(drawing, drawing.Get(DrawingPosition));
  Feature* link = MakeLink(leader, PositionLinkType, target, QORAnchorOwnPoint);
  const QORMathPlane plane = PlaneOfDrawing(drawing);
  HoldLinkAt(*link, plane.To2D(WithinFace(target, TargetOfLink(*link).Held().point)));
  LeadOffCorners(*link, QORMathVector2D(0, -1).Turned(outward * QORDegreeToRadian));
  if (clicked) NoteClick(drawing, *clicked);
  TurnDrawingTo(drawing, 0);
  StandOffSurface(drawing, leader, target, outward);
}

void LeaveSurface(Feature& drawing, const Feature& link, const QORMathVector2D& outward) {
  StandOnLeader(drawing, *link.Get(LinkTarget), QORMathVector2D(1, 0).GetAngleTo(outward) * QORRadianToDegree);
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
  const TargetOfLink target(link);
  const auto outward = target.Resolves() ? target.AngleAt(target.Held()) : std::nullopt;
  return outward ? std::optional(WithinHalfTurn(*outward - 90)) : std::nullopt;
}

bool IsReadableAt(double degrees) { return degrees > QORFunctionEpsg() - 90 && degrees < 90 + QORFunctionEpsg(); }

void TurnReadable(Feature& drawing) {
  const double degrees = drawing.Get(DrawingAngle);
  if (!IsReadableAt(degrees)) TurnDrawingTo(drawing, WithinHalfTurn(degrees + 180));
}

// How far it may slide until it reaches past the end of its surface, where it would seem to stand on the next one.
double RoomOnTarget(const Feature& drawing, const Feature& link, const QORMathVector2D& direction) {
  const QORMathPoint2D position = drawing.Get(DrawingPosition);
  const auto reach = [&](const QORMathPoint2D& corner) { return (corner - position) * direction; };
  return TargetOfLink(link).ReachAlong(position, direction).to -
         std::ranges::max(BoxOfDrawing(drawing) | std::views::transform(reach));
}

// The view shows no surface there. What is flat is seen as deep as it reaches, but for a section.
bool OpensSurface(const Body& cut, const Shape& face, const QORMathLine& sight, bool isSection) {
  const bool isSeenBehind = face.Is(Shape::Kind::Plane) && !isSection;
  return !cut.wasThereBefore && cut.Along(sight).Holds(isSeenBehind ? ExtentAlong(face, sight) : Extent{0, 0});
}

// As a plate does round a boss in its pocket.
bool LeavesFree(const Body& solid, const Shape& face, const Bodies& all, const QORMathLine& line,
                const QORMathLine& sight) {
  const auto wayToMiddle = [&](const QORMathLine& way) {
    const Extent taken = solid.Along(way), own = ExtentAlong(face, way);
    return way.GetDirection() * ((std::max(taken.from, own.from) + std::min(taken.to, own.to)) / 2);
  };
  const QORMathPoint middle = line.GetOrigin() + wayToMiddle(line) + wayToMiddle(sight);
  return solid.WasClearedFrom(face, face.NearestWithin(middle), all);
}

// Other parts of a product that touch the line, or hide some of it. Those behind the surface don't matter.
void AddPartsOn(const QORMathLine& line, const QORMathVector& sight, const Shape& face, const PartInPlace& own,
                std::vector<Extent>& extents) {
  const QORMathLine ahead(line.GetOrigin(), sight), across(line.GetOrigin(), line.GetDirection() ^ sight);
  for (const PlacedPart& part : PartsNear(ahead, FarOff, {own})) {
    const bool isBefore = ExtentAlong(part.outline, ahead).to > ExtentAlong(face, ahead).from + QORFunctionEpsg();
    if (part.place != own && isBefore && ExtentAlong(part.outline, across).Holds({0, 0}))
      extents.push_back(ExtentAlong(part.outline, line));
  }
}

// What stands on its surface, or opens it, along a line in its view.
std::vector<Extent> BodiesAlong(const Feature& link, const QORMathLine& line) {
  const Feature& drawing = DrawingAbove(link);
  const QORMathVector sight = PlaneOfDrawing(drawing).GetNormal();
  std::vector<Extent> extents;
  for (const Feature* rge : RGEsOf(*link.Get(LinkTarget))) {
    const Referent referent = Referent::Of(*rge);
    const QORMathTransformation toPart = PlacementOf(referent.instance).Inverse();
    const QORMathLine inPart(toPart * line.GetOrigin(), toPart * line.GetDirection());
    const QORMathLine sightInPart(inPart.GetOrigin(), toPart * sight);
    for (Feature* element : referent.elements) {
      const Shape face = *ShapeOf(element);
      const Bodies& bodies = BodiesOn(*element);
      for (const Body& body : bodies)
        if (body.isCut ? OpensSurface(body, face, sightInPart, IsSection(*drawing.Father()))
                       : !LeavesFree(body, face, bodies, inPart, sightInPart))
          extents.push_back(body.Along(inPart));
      AddPartsOn(line, sight, PlacementOf(referent.instance) * face, {element->Ancestor(PartType), referent.instance},
                 extents);
    }
  }
  std::ranges::sort(extents, {}, &Extent::from);
  return extents;
}

// Not over a hole in its surface, or beside that.
bool IsTargetSeenAt(const TargetOfLink& target, const QORMathPoint2D& point) {
  return QORIsNoLength(target.PointOf(target.At(target.PlaceAt(point))).DistanceTo(point));
}

// Past the end of its surface, the nearest place of that counts.
bool IsTargetSeenNear(const TargetOfLink& target, const QORMathPoint2D& point) {
  const QORMathVector place = target.PlaceAt(point);
  return QORIsNoLength((target.PlaceOf(target.At(place).point) - place).Norm());
}

bool IsOnTarget(const Feature& drawing, const Feature& link) {
  return IsTargetSeenAt(TargetOfLink(link), drawing.Get(DrawingPosition));
}

// Between the points at which a text is tried: close enough for a hole, but no more than a hundred for a huge one.
double StepAlong(double length) { return std::max(3.0, length / 100); }

// With at least the lower half of its text, and off the edge below that: on it, the symbol would mean what begins
// there. The upper half may reach past the end of its surface, but over no outline within that.
bool LiesWithinTarget(const Feature& drawing, const Feature& link) {
  const bool isWherePut = QORIsNoLength(drawing.Get(DrawingPosition).DistanceTo(HeldPointOf(link)));
  if (isWherePut && IsPutByHand(drawing)) return true;
  const TargetOfLink target(link);
  const DrawingBox box = BoxOfDrawing(drawing);
  const double length = box[0].DistanceTo(box[1]);
  const QORMathVector2D up = box[2] - box[0], heights[] = {up.Normalized() * -Gap, {}, up * 0.5};
  const int steps = static_cast<int>(length / StepAlong(length)) + 1;
  for (int step = 0; step <= steps; ++step) {
    const QORMathPoint2D foot = box[0] + (box[1] - box[0]) * (static_cast<double>(step) / steps);
    for (const QORMathVector2D& height : heights)
      if (!IsTargetSeenAt(target, foot + height)) return false;
    if (!IsTargetSeenNear(target, foot + up)) return false;
  }
  return true;
}

// In a hole into which the view looks, it would cover the face round that.
bool ReachesOverRim(const Feature& drawing, const Feature& link) {
  const TargetOfLink target(link);
  const auto centre = target.CentreSeenAt(target.Held());
  if (!centre || !IsSeenAsHole(*link.Get(LinkTarget), PlaneOfDrawing(drawing))) return false;
  const double most = drawing.Get(DrawingPosition).DistanceTo(*centre) + ExtentOfDrawing(drawing).y / 2;
  return std::ranges::any_of(BoxOfDrawing(drawing),
                             [&](const QORMathPoint2D& corner) { return corner.DistanceTo(*centre) > most; });
}

// How far it has grown past the end of its surface behind it, when there is room ahead. It stays where the user has
// clicked.
double WayBackOntoTarget(const Feature& drawing, const Feature& link, const QORMathVector2D& direction) {
  if (HoldsWhereClicked(link)) return 0;
  const double past = -RoomOnTarget(drawing, link, -direction);
  return past > QORFunctionEpsg() && RoomOnTarget(drawing, link, direction) > past ? past : 0;
}

// How far it has to slide to the free part of a surface that is seen from the side: the outline of what stands there
// would run through it.
double WayToFreePart(const Feature& drawing, const Feature& link, const QORMathVector2D& direction) {
  if (!AngleOnTarget(link)) return WayBackOntoTarget(drawing, link, direction);
  constexpr double Margin = 0.2;  // of the box, round what can be read
  const QORMathPoint2D position = drawing.Get(DrawingPosition);
  const auto reach = [&](const QORMathPoint2D& corner) { return (corner - position) * direction; };
  const auto [from, to] = std::ranges::minmax(BoxOfDrawing(drawing) | std::views::transform(reach));
  const QORMathPlane plane = PlaneOfDrawing(drawing);
  const std::vector<Extent> bodies = BodiesAlong(link, {plane.To3D(position), plane.To3D(direction)});
  const auto isTaken = [&, from = from, to = to](const Extent& body, double way) {
    return body.Overlaps({from + way + Margin, to + way - Margin});
  };
  const double back = WayBackOntoTarget(drawing, link, direction);
  double way = std::ranges::any_of(bodies, [&](const Extent& body) { return isTaken(body, back); }) ? 0 : back;
  for (const Extent& body : bodies)
    if (isTaken(body, way)) way = body.to - from;
  return way;
}

// Whether the view shows the part on which it stands at that point.
bool HasPartBehind(const Feature& drawing, const Feature& link, const QORMathPoint2D& point) {
  const QORMathPlane plane = PlaneOfDrawing(drawing);
  const Feature* face = FaceHeldBy(link);
  const Referent referent = face ? Referent::Of(*face) : Referent();
  const QORMathTransformation toPart = PlacementOf(referent.instance).Inverse();
  const QORMathPoint inPart = toPart * plane.To3D(point);
  const QORMathVector sight = toPart * plane.GetNormal();
  return std::ranges::any_of(referent.elements, [&](const Feature* element) {
    const Bodies& bodies = BodiesAround(*element);
    if (IsSection(*drawing.Father())) return HaveMaterialAt(bodies, inPart);
    return RunsIntoMaterial({inPart, sight}, bodies) || RunsIntoMaterial({inPart, -sight}, bodies);
  });
}

// Past an end of its surface, the part may go on in line with that, or rise higher.
bool ReachesOntoOther(const Feature& drawing, const Feature& link) {
  constexpr double Past = 0.25, Below = 0.5;
  const QORMathPoint2D position = drawing.Get(DrawingPosition);
  const DrawingBox text = BoxOfDrawing(drawing);
  const QORMathVector2D toEnd = text[1] - position, up = text[2] - text[0];
  const QORMathVector2D heights[] = {up.Normalized() * -Below, up * 0.5};
  const double length = toEnd.Norm(), step = StepAlong(length);
  const auto goesOnPast = [&](const QORMathVector2D& along) {
    for (double way = TargetOfLink(link).ReachAlong(position, along).to + Past; way < length; way += step)
      for (const QORMathVector2D& height : heights)
        if (HasPartBehind(drawing, link, position + along * way + height)) return true;
    return false;
  };
  return goesOnPast(toEnd.Normalized()) || goesOnPast(-toEnd.Normalized());
}

bool IsOnFreePart(const Feature& drawing, const Feature& link) {
  if (!AngleOnTarget(link)) return LiesWithinTarget(drawing, link);
  const QORMathVector2D along = DirectionOfDrawing(drawing);
  return WayToFreePart(drawing, link, along) == 0 && WayToFreePart(drawing, link, -along) == 0 &&
         !ReachesOntoOther(drawing, link) && !ReachesOverRim(drawing, link);
}

// False, and it is where it was, when no way leads to such a place.
bool SlidesWithin(Feature& drawing, const Feature& link, const QORMathVector2D& outward, double furthest) {
  const QORMathPoint2D former = drawing.Get(DrawingPosition);
  const auto toFreePart = [&](const Way& way) { return WayToFreePart(drawing, link, way.direction); };
  std::vector<Way> ways = WaysBeside(outward);
  std::ranges::stable_sort(ways, {}, toFreePart);
  return std::ranges::any_of(ways, [&](Way way) {
    const double start = toFreePart(way);
    way.room = std::min(RoomOnTarget(drawing, link, way.direction), furthest) - start;
    if (start > 0 && way.room < 0) return false;
    way.start = way.direction * start;
    StepAside(drawing, {way}, furthest);
    if (IsOnTarget(drawing, link) && IsClear(drawing) && IsOnFreePart(drawing, link)) return true;
    MoveDrawing(drawing, former - drawing.Get(DrawingPosition));
    return false;
  });
}

// No further than it must.
bool SlidesClear(Feature& drawing, const Feature& link, const QORMathVector2D& outward, double furthest) {
  constexpr double Reaches[] = {10, Nearby, FarOff};
  return std::ranges::any_of(
      Reaches, [&](double reach) { return reach <= furthest && SlidesWithin(drawing, link, outward, reach); });
}

// By their numbers.
struct TurnedOnTarget : std::map<unsigned, Feature*> {};

}  // namespace

void StandReadablyWhereTurned() {
  for (const auto& [number, drawing] : std::exchange(InSession<TurnedOnTarget>(), {}))
    if (drawing->Father()) {
      StandReadablyOnTarget(*drawing);
      NoteCarried(*drawing);
    }
}

void NoteLifted(const Feature& drawing) {
  // While it is being made, it has no place yet to which it could return.
  if (!LinkOf(drawing, OrientationLinkType)) return;
  Feature& leader = *drawing.Items(LeadersOf).front();
  leader.Set(LiftedBy, (drawing.Get(DrawingPosition) - leader.Get(LeaderPoints).front()).Norm());
}

bool StandsOnTarget(const Feature& link) {
  const Feature& drawing = DrawingAbove(link);
  return drawing.Is(RoughnessDrawingType) && drawing.Items(LeadersOf).empty() &&
         Feature::Of(link.Get(LinkTarget), TTRSType);
}

bool StandsOnSurface(const Feature& drawing) {
  const Feature* link = LinkOf(drawing, PositionLinkType);
  return link && StandsOnTarget(*link);
}

bool HasFreeSurface(const Feature& drawing) {
  const Feature* link = LinkOf(drawing, OrientationLinkType);
  return !link || !StandsOnTarget(*link) || !LinkResolves(*link) || link->Get(StandsAsAsked) ||
         IsOnFreePart(drawing, *link);
}

void PutOnTarget(Feature& drawing) {
  Feature* link = LinkOf(drawing, PositionLinkType);
  if (!link || !StandsOnTarget(*link)) return;
  SlideLinkTo(*link, drawing.Get(DrawingPosition));
  MoveDrawing(drawing, HeldPointOf(*link) - drawing.Get(DrawingPosition));
}

void ReturnToTarget(Feature& drawing) {
  PutOnTarget(drawing);
  Feature* link = LinkOf(drawing, OrientationLinkType);
  if (!link || !StandsOnTarget(*link)) return;
  const auto degrees = AngleOnTarget(*link);
  if (degrees) TurnDrawingTo(drawing, *degrees);
  if ((degrees && !IsReadableAt(*degrees)) || !HasFreeSurface(drawing)) link->Set(StandsAsAsked, true);
}

void StandOnTarget(Feature& drawing) {
  const Feature* link = LinkOf(drawing, OrientationLinkType);
  if (!link || !StandsOnTarget(*link)) return;
  const auto degrees = AngleOnTarget(*link);
  if (degrees && !IsReadableAt(*degrees) && !link->Get(StandsAsAsked)) {
    StandOnLeader(drawing, *link->Get(LinkTarget), *degrees + 90);
    return NoteLifted(drawing);
  }
  if (degrees) TurnDrawingTo(drawing, *degrees);
  if (!HasFreeSurface(drawing)) MakeRoomOnTarget(drawing, WayOffTarget(*link));
}

void StandReadablyOnTarget(Feature& drawing) {
  const Feature* link = drawing.Is(RoughnessDrawingType) ? LinkOf(drawing, OrientationLinkType) : nullptr;
  if (!link || MasterBehind(*link) || !LinkResolves(*link)) return;
  const auto degrees = AngleOnTarget(*link);
  const bool isReadable = !degrees || IsReadableAt(*degrees);
  if (StandsOnTarget(*link) && !isReadable) return StandOnTarget(drawing);
  if (StandsOnTarget(*link)) return degrees ? TurnDrawingTo(drawing, *degrees) : TurnReadable(drawing);
  if (!IsLiftedAsGiven(drawing)) return;
  Feature& leader = *drawing.Items(LeadersOf).front();
  if (!isReadable) {
    StandOffSurface(drawing, leader, *link->Get(LinkTarget), *degrees + 90);
    return NoteLifted(drawing);
  }
  leader.Remove();
  Feature& position = *LinkOf(drawing, PositionLinkType);
  HoldLikeLink(position, *link);
  MoveDrawing(drawing, HeldPointOf(position) - drawing.Get(DrawingPosition));
  if (degrees) TurnDrawingTo(drawing, *degrees);
}

bool MakeRoomOnTarget(Feature& drawing, const QORMathVector2D& outward) {
  const Feature* link = LinkOf(drawing, PositionLinkType);
  if (!link || !StandsOnTarget(*link)) return false;
  if (SlidesAside(drawing, *link, outward)) PutOnTarget(drawing);
  return true;
}

void StandReadablyAfterUpdate(Feature& drawing) {
  if (drawing.Is(RoughnessDrawingType) && AfterUpdate(&StandReadablyWhereTurned))
    InSession<TurnedOnTarget>().try_emplace(drawing.Number(), &drawing);
}

bool SlidesNearby(Feature& drawing) {
  const Feature* link = GuidingLinkOf(drawing);
  return link && LinkResolves(*link) && SlidesClear(drawing, *link, WayOffTarget(*link), Nearby);
}

bool SlidesAside(Feature& drawing, const Feature& link, const QORMathVector2D& outward) {
  if (!LinkResolves(link)) return false;
  // What was clicked stays near that, if need be on a leader.
  if (SlidesClear(drawing, link, outward, HoldsWhereClicked(link) ? Nearby : FarOff)) return true;
  LeaveSurface(drawing, link, outward);
  return false;
}

void LeaveSurface(Feature& drawing) {
  const Feature* link = LinkOf(drawing, PositionLinkType);
  if (link && StandsOnTarget(*link) && LinkResolves(*link)) LeaveSurface(drawing, *link, WayOffTarget(*link));
}

}  // namespace host
