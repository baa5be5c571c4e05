#include "drafting/ArrowEnds.h"

#include <algorithm>
#include <map>
#include <span>

#include "drafting/Clearance.h"
#include "drafting/Covering.h"
#include "drafting/Crowding.h"
#include "drafting/Detour.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/Hook.h"
#include "drafting/InTheWay.h"
#include "drafting/LeaderStore.h"
#include "drafting/Standoff.h"
#include "drafting/TargetOfLink.h"
#include "model/Attempt.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// What has to be clear at a place for an arrow: its end and its leader, told apart from others at a glance or just so;
// the end alone; or that of texts only.
enum class Clearness { OfAllAtAGlance, OfAll, OfEnd, OfEndFromTexts };

// On a narrow face it has to do with a share of the usual gaps to edges and to others.
constexpr double Shares[] = {1, 0.75, 0.5, 0.35, 0.25, 0.2};

// An arrow on geometry, as its view shows both. It goes along with its drawing. Where the part is given, it keeps off
// other edges of that, too.
class Arrow {
public:
  explicit Arrow(const Feature& link, const PartInView* part = nullptr)
      : drawing_(DrawingAbove(link)),
        view_(*drawing_.Father()),
        part_(part),
        target_(link),
        isClicked_(HoldsWhereClicked(link)),
        end_(HeldPointOf(link)),
        tail_(TailOfLeader(*link.Father())) {
    const Spot spot = target_.Held();
    const QORMathVector2D off = target_.WayOff(spot);
    axes_ = {off.Turned(QORPI / 2), -off};
    for (std::size_t each = 0; each < axes_.size(); ++each) reaches_[each] = target_.ReachAlong(end_, axes_[each]);
    centre_ = target_.CentreSeenAt(spot);
    isRing_ = IsThere(end_ + off) || IsThere(end_ - off);
    if (centre_ && !isRing_ && !isClicked_) NoteHolesRound(*centre_, *link.Get(LinkTarget));
  }

  bool EndsInText() const { return HasTextIn(view_, RoomRound(end_, end_, ClearOfOthers), &drawing_); }
  // Where the user has clicked, it may do so.
  bool EndsOnOther(double share = 1) const {
    return !isClicked_ && (IsOnLineOfSize(end_, share) || EndsAtEdge(end_, share) ||
                           HasArrowIn(view_, RoomRound(end_, end_, ClearOfOthers * share), &drawing_));
  }
  bool LooksLikeOther() const { return !isClicked_ && IsInLineWithOther({end_, tail_}); }
  bool PointsClearly() const { return !EndsInText() && !EndsOnOther() && !LeadsThroughHole(); }
  // There it would look like the centre line of that.
  bool LeadsThroughHole() const { return CrossesHole({end_, tail_}); }
  bool LeadsThroughText() const { return HasTextIn(view_, AreaOf({end_, tail_}), &drawing_); }

  // Well within its geometry along that line or, where this is narrow, in its middle.
  QORMathPoint2D OffEnds(const QORMathVector2D& along) const { return OffEnds(end_, along); }

  // On what is round and seen end on, to where its leader runs towards the centre, if that is clear.
  QORMathVector2D WayToRadius() const {
    if (!centre_ || isRing_ || isClicked_) return {};
    const QORMathPoint2D point = *centre_ + (tail_ - *centre_).Normalized() * centre_->DistanceTo(end_);
    const Segment2D leader{point, tail_};
    const bool isClear = IsThere(point) && IsClear(leader, Clearness::OfAll, 1) && !CrossesHole(leader);
    return isClear ? point - end_ : QORMathVector2D();
  }

  QORMathVector2D WayOffEdge() const {
    for (const double share : Shares) {
      if (!EndsAtEdge(end_, share)) return {};
      // In the middle of a narrow strip it is better off than in the next corner.
      for (const Clearness clearness : {Clearness::OfAll, Clearness::OfEnd})
        if (const QORMathVector2D way = WayAlongAxes(clearness, share, ClearOfEdge * share / 4); way.Norm() > 0)
          return way;
    }
    return {};
  }

  // The shortest; none when there is no place.
  QORMathVector2D WayTo(Clearness clearness, double share = 1) const {
    const QORMathVector2D along = WayAlongAxes(clearness, share), round = WayRoundCentre(clearness, share);
    return along.Norm() == 0 || (round.Norm() > 0 && round.Norm() < along.Norm()) ? round : along;
  }

private:
  struct Hole {
    QORMathPoint2D centre;
    double radius;
  };

  void NoteHolesRound(const QORMathPoint2D& centre, Feature& geometry) {
    const QORMathPlane plane = PlaneOfDrawing(drawing_);
    const double reach = centre.DistanceTo(tail_) + ClearOfEdge;
    for (const Shape& hole : HolesNear(geometry, plane.To3D(centre), reach, plane))
      holes_.push_back({plane.To2D(hole.Centre()), hole.radius});
  }

  static constexpr double ClearOfOthers = 2, ClearAtAGlance = 7;

  bool IsClear(const Segment2D& leader, Clearness clearness, double share) const {
    const Area room = RoomRound(leader.from, leader.from, ClearOfOthers * share);
    if (clearness == Clearness::OfEndFromTexts) return !HasTextIn(view_, room, &drawing_);
    if (clearness == Clearness::OfAllAtAGlance && !IsToldApart(leader)) return false;
    return !HasTextIn(view_, room, &drawing_) && !HasLeaderIn(view_, room, &drawing_) &&
           !IsOnLineOfSize(leader.from, share) && !EndsAtEdge(leader.from, share) &&
           (clearness == Clearness::OfEnd ||
            !HasTextIn(view_, RoomRound(leader.from, leader.to, ClearOfOthers), &drawing_));
  }

  bool IsToldApart(const Segment2D& leader) const {
    const Area room = RoomRound(leader.from, leader.from, ClearAtAGlance);
    return !HasArrowIn(view_, room, &drawing_) && !IsInLineWithOther(leader);
  }

  // Head to head, or one behind the other, two leaders would look like one.
  bool IsInLineWithOther(const Segment2D& leader) const {
    const QORMathVector2D along = (leader.to - leader.from).Normalized() * (2 * ClearAtAGlance);
    return HasArrowIn(view_, RoomRound(leader.from - along, leader.from + along, ClearOfOthers), &drawing_) ||
           HasLeaderAlong(view_, AreaOf({leader.from, leader.from + along}), &drawing_);
  }

  // An extension line may go on from the outline on which the arrow ends, and then means the same.
  bool IsOnLineOfSize(const QORMathPoint2D& point, double share) const {
    const QORMathVector2D outline = StaysOnOutline() ? axes_[0] : QORMathVector2D();
    return HasLineOfSizeNear(view_, point, ClearOfSize * share, &drawing_) ||
           HasExtensionLineNear(view_, point, ClearOfSize * share, outline, &drawing_);
  }

  bool EndsAtEdge(const QORMathPoint2D& point, double share) const {
    return part_ && !centre_ && EndsAtOtherEdge(part_->edges, point, -axes_[1], share) && StaysOnOutline();
  }

  bool StaysOnOutline() const { return !IsThere(end_ + axes_[1]) || !IsThere(end_ - axes_[1]); }

  // It never leaves the outline of what is round: within that, it would end in the solid or on what lies before it.
  std::span<const QORMathVector2D> AxesToGo() const { return std::span(axes_).first(StaysOnOutline() ? 1 : 2); }

  QORMathVector2D WayAlongAxes(Clearness clearness, double share, double leastToEnds = 0) const {
    const auto axes = AxesToGo();
    const double furthest = share < 1 || clearness == Clearness::OfAllAtAGlance ? Nearby : FarOff;
    for (double distance = share; distance <= furthest; distance += share)
      for (const QORMathVector2D& axis : axes)
        for (const QORMathVector2D& way : {axis * -distance, axis * distance})
          if (IsThere(end_ + way) && IsClear({end_ + way, tail_ + way}, clearness, share) &&
              IsWellWithin(end_ + way, share) && IsThere(end_ + way + axis * leastToEnds) &&
              IsThere(end_ + way - axis * leastToEnds))
            return way;
    return {};
  }

  QORMathVector2D WayRoundCentre(Clearness clearness, double share) const {
    if (!centre_) return {};
    constexpr int Steps = 6;
    // First to the side on which its text stands.
    const bool isTextAhead = (end_ - *centre_).Turned(QORPI / 2) * axes_[1] < -QORFunctionEpsg();
    const double half = isTextAhead ? QORPI : -QORPI;
    for (int step = 1; step <= Steps; ++step)
      for (const double turn : {half * step / Steps, -half * step / Steps}) {
        const QORMathVector2D out = (end_ - *centre_).Turned(turn);
        const QORMathPoint2D point = OffEnds(*centre_ + out, out.Normalized());
        const QORMathPoint2D tail = isRing_ ? tail_ + (point - end_) : *centre_ + (tail_ - *centre_).Turned(turn);
        if (IsThere(point) && IsClear({point, tail}, clearness, share) && !CrossesHole({point, tail}))
          return point - end_;
      }
    return {};
  }

  QORMathPoint2D OffEnds(const QORMathPoint2D& point, const QORMathVector2D& along) const {
    const double ahead = RoomAlong(point, along), behind = RoomAlong(point, -along);
    const double clear = std::min((ahead + behind) / 2, ClearOfEdge);
    return point + along * (std::max(clear - behind, 0.0) - std::max(clear - ahead, 0.0));
  }

  double RoomAlong(const QORMathPoint2D& point, const QORMathVector2D& way) const {
    constexpr double Step = 0.25;
    double room = 0;
    while (room < 2 * ClearOfEdge && IsThere(point + way * (room + Step))) room += Step;
    return room;
  }

  bool CrossesHole(const Segment2D& leader) const {
    return std::ranges::any_of(holes_, [&](const Hole& hole) {
      return leader.Nearest(hole.centre).DistanceTo(hole.centre) < hole.radius + ClearOfEdge;
    });
  }

  // Each clearness and share asks about the same points, and an answer may cost a search over the whole face.
  bool IsThere(const QORMathPoint2D& point) const {
    if (IsBeyondReach(point)) return false;
    const auto [known, isNew] = isThere_.try_emplace({point.x, point.y});
    if (isNew) known->second = QORIsNoLength(target_.PointOf(target_.At(target_.PlaceAt(point))).DistanceTo(point));
    return known->second;
  }

  bool IsBeyondReach(const QORMathPoint2D& point) const {
    const auto isBeyond = [&](const Extent& reach, const QORMathVector2D& axis) {
      const double place = (point - end_) * axis;
      return place < reach.from - Resolution || place > reach.to + Resolution;
    };
    return isBeyond(reaches_[0], axes_[0]) || isBeyond(reaches_[1], axes_[1]);
  }

  // Near the edge it might mean what lies beyond. A narrow face, or one that is seen from its side, has no other place.
  bool IsWellWithin(const QORMathPoint2D& point, double share) const {
    const double gap = ClearOfEdge * share;
    return IsThere(point) && std::ranges::all_of(AxesToGo(), [&](const QORMathVector2D& axis) {
             return IsThere(point + axis * gap) == IsThere(point - axis * gap);
           });
  }

  const Feature &drawing_, &view_;
  const PartInView* const part_;
  const TargetOfLink target_;
  const bool isClicked_;
  const QORMathPoint2D end_, tail_;
  std::array<QORMathVector2D, 2> axes_;   // along the geometry and into that
  std::array<Extent, 2> reaches_;         // of the geometry along these, from the end of the arrow
  std::optional<QORMathPoint2D> centre_;  // of what is round and seen end on
  bool isRing_ = false;                   // it has a breadth there
  std::vector<Hole> holes_;               // that the leader of a round wall could cross
  mutable std::map<std::pair<double, double>, bool> isThere_;
};

// The drawing stays. Once the view can show the place that the user has clicked, or looks again as when the link was
// put there, the arrow returns there.
void LeadArrowTo(Feature& link, const QORMathPoint2D& point) {
  const bool mayReturn = link.Get(PutByClick) ? !HoldsWhereClicked(link) : TargetOfLink(link).IsSeenAnew();
  if (!mayReturn) return HoldLinkAt(link, point);
  Feature& drawing = DrawingAbove(link);
  const QORMathPoint2D position = drawing.Get(DrawingPosition);
  StepAsideTo(link, point);
  const QORMathVector2D back = position - drawing.Get(DrawingPosition);
  MoveDrawing(drawing, back);
  NoteDetour(drawing, back);
}

template <class WayOf>
void LeadArrows(Feature& drawing, WayOf wayOf) {
  if (DrawingKind::Of(drawing).marksPlace || !CoversNear(drawing, CoverNow(drawing))) return;
  const PartInView part(drawing);
  for (Feature* link : LinksToGeometry(drawing)) {
    const QORMathVector2D way = wayOf(Arrow(*link, &part));
    if (way.Norm() == 0) continue;
    const Standoff stand(drawing, HeldPointOf(*link), WayOffTarget(*link));
    LeadArrowTo(*link, HeldPointOf(*link) + way);
    if (link->Father() != drawing.Items(LeadersOf).front() || IsPutByHand(drawing)) continue;
    const QORMathPoint2D position = stand.PositionAt(drawing, HeldPointOf(*link), WayOffTarget(*link));
    MoveDrawing(drawing, position - drawing.Get(DrawingPosition));
  }
}

}  // namespace

Features LinksToGeometry(const Feature& drawing) {
  Features links;
  for (const Feature* leader : AllLeadersOf(drawing))
    if (Feature* link = LinkOf(*leader); link && Feature::Of(link->Get(LinkTarget), TTRSType) && LinkResolves(*link))
      links.push_back(link);
  return links;
}

Points2D StartsOnFace(const Feature& link) {
  const std::vector<Shape> shapes = ShapesOf(*link.Get(LinkTarget));
  const QORMathPoint point = HeldPointInSpace(link);
  const Shape* face = NearestOf(shapes, point);
  const bool isFlat = face && face->Is(Shape::Kind::Plane), isWall = face && face->IsRoundWall();
  const QORMathPoint middle = isFlat ? face->Centre() : isWall ? face->Axis().Project(point) : point;
  const QORMathPoint opposite = point + (middle - point) * 2;
  // Half a wall has none.
  const bool isThere = !isWall || HoldsPoint(*link.Get(LinkTarget), opposite);
  const QORMathPoint2D held = HeldPointOf(link), beyond = PlaneOfDrawing(DrawingAbove(link)).To2D(opposite);
  return isThere && !QORIsNoLength(beyond.DistanceTo(held)) ? Points2D{held, beyond} : Points2D{held};
}

bool PointsClearly(const Feature& drawing) {
  return std::ranges::none_of(LinksToGeometry(drawing),
                              [](const Feature* link) { return !Arrow(*link).PointsClearly(); });
}

void LeadArrowsClear(Feature& drawing) {
  LeadArrows(drawing, [](const Arrow& arrow) {
    const bool endsInText = arrow.EndsInText(), mayStay = !endsInText && !arrow.LeadsThroughHole();
    if (mayStay && !arrow.EndsOnOther() && !arrow.LooksLikeOther()) return QORMathVector2D();
    if (const QORMathVector2D way = arrow.WayTo(Clearness::OfAllAtAGlance); way.Norm() > 0) return way;
    for (const double share : Shares) {
      if (mayStay && !arrow.EndsOnOther(share)) return QORMathVector2D();
      for (const Clearness clearness : {Clearness::OfAll, Clearness::OfEnd})
        if (const QORMathVector2D way = arrow.WayTo(clearness, share); way.Norm() > 0) return way;
    }
    return endsInText ? arrow.WayTo(Clearness::OfEndFromTexts) : QORMathVector2D();
  });
}

void LeadOffEdges(Feature& drawing) {
  if (DrawingKind::Of(drawing).marksPlace || !CoversNear(drawing, CoverNow(drawing))) return;
  const PartInView part(drawing);
  for (Feature* link : LinksToGeometry(drawing))
    if (const QORMathVector2D way = Arrow(*link, &part).WayOffEdge(); way.Norm() > 0)
      StepAsideTo(*link, HeldPointOf(*link) + way);
}

void LeadArrowsBack(Feature& drawing) {
  for (const Feature* leader : AllLeadersOf(drawing)) {
    Feature* link = LinkOf(*leader);
    if (!link || !link->Find(SidestepOfArrow) || !LinkResolves(*link)) continue;
    const TargetOfLink target(*link);
    const QORMathPoint2D own = target.PointOf(target.OwnSpot());
    const QORMathVector2D way = own - HeldPointOf(*link);
    // Opposite, its drawing would have to turn.
    if (QORIsNoLength(way.Norm()) || !QORIsNoLength(way * WayOffTarget(*link))) continue;
    QORAttempt attempt;
    StepAsideTo(*link, own);
    const PartInView part(drawing);
    const Arrow arrow(*link, &part);
    attempt.KeepIf(OkIf(arrow.PointsClearly() && !arrow.LooksLikeOther() && IsClear(drawing)));
  }
}

void LeadTowardsCentre(Feature& drawing) {
  if (!DrawingKind::Of(drawing).pointsSquare || !CoversNear(drawing, CoverNow(drawing))) return;
  for (Feature* link : LinksToGeometry(drawing))
    if (const QORMathVector2D way = Arrow(*link).WayToRadius(); way.Norm() > 0)
      LeadArrowTo(*link, HeldPointOf(*link) + way);
}

void LeadPastTexts(Feature& drawing) {
  LeadArrows(drawing, [](const Arrow& arrow) {
    return arrow.LeadsThroughText() ? arrow.WayTo(Clearness::OfAll) : QORMathVector2D();
  });
}

void LeadOffCorners(Feature& link, const QORMathVector2D& along) { HoldLinkAt(link, Arrow(link).OffEnds(along)); }

}  // namespace host
