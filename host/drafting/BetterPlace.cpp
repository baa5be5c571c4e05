#include "drafting/BetterPlace.h"

#include <algorithm>
#include <optional>

#include "drafting/ArrowEnds.h"
#include "drafting/Clearance.h"
#include "drafting/Covering.h"
#include "drafting/Critic.h"
#include "drafting/Crowding.h"
#include "drafting/Detour.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionOrder.h"
#include "drafting/FrameStore.h"
#include "drafting/Hook.h"
#include "drafting/InTheWay.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/RoomAtValue.h"
#include "drafting/Stand.h"
#include "drafting/Standoff.h"
#include "drafting/TargetOfLink.h"
#include "geometry/Shape.h"
#include "model/Attempt.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// Of the size in whose line it stands: two there would share a leader, so frames leave it. Round a circle, the whole
// line may turn instead.
bool GetsOtherEnd(const Feature& drawing) {
  const Feature& size = *MasterBehind(*OwnLinkToMaster(drawing));
  if (ShowsCircle(size)) return false;
  return std::ranges::all_of(AtEndOfLine(size, -SideOfHook(drawing)),
                             [](Feature* other) { return LeavesLineToDatum(*other); });
}

class BetterPlace {
public:
  BetterPlace(Feature& drawing, const QORMathPoint2D& hook)
      : drawing_(drawing), group_(GroupOf(drawing, &HasPlaceBesideMaster)), hook_(hook), critic_(drawing, hook) {}

  // Without a guide, the arrow stays.
  void Find(Feature* guide) {
    if (critic_.IsInCrowd()) return;
    const double now = critic_.ComplaintsAbout(group_);
    // From infinitely far off, no place is better than another.
    if (now < MostBearable || now >= QORMathInfinite) return;
    fewest_ = now - LeastRelief;
    LookAt(WaysRoundHook(), 0);
    if (guide) {
      LookAlongGeometry(*guide);
      LookRoundCentre(*guide);
    }
    if (best_ && guide && best_->hook.DistanceTo(hook_) > 0) HoldLinkAt(*guide, best_->hook);
    if (best_) MoveGroup(group_, best_->position - drawing_.Get(DrawingPosition));
    StandsInLine(drawing_) ? ChangeEnds() : StepOffLines();
  }

private:
  struct Place {
    QORMathPoint2D hook, position;
  };
  static constexpr double HardlyAny = 5, Unbearable = 70;

  // Where all places at this end of its size are bad. A frame rather goes to the value, and what lies under the text
  // may still make room.
  void ChangeEnds() {
    constexpr double Misleading = 55, MuchRelief = 40;
    const double now = critic_.ComplaintsAbout(group_);
    if (now < Misleading || drawing_.Is(FrameDrawingType) || CoversText(drawing_)) return;
    QORAttempt attempt;
    if (!GetsOtherEnd(drawing_)) return;
    MoveGroup(group_, WayFromOtherEnd(drawing_).start);
    Critic critic(drawing_, drawing_.Get(DrawingPosition));
    attempt.KeepIf(OkIf(!critic.IsInCrowd() && critic.ComplaintsAbout(group_) <= now - MuchRelief));
  }

  // A place may be good but for a line or an edge that it just touches.
  void StepOffLines() {
    const QORMathPoint2D position = drawing_.Get(DrawingPosition);
    QORMathPoint2D best = position;
    double tooMany = critic_.ComplaintsAbout(group_) - LeastRelief;
    for (const double step : {1, 2, 3, 4})
      for (const QORMathVector2D& way : {QORMathVector2D(1, 0), {-1, 0}, {0, 1}, {0, -1}}) {
        if (tooMany <= 0) break;
        MoveGroup(group_, position + way * step - drawing_.Get(DrawingPosition));
        const double complaints = critic_.ComplaintsAbout(group_, tooMany);
        if (complaints >= tooMany) continue;
        tooMany = complaints - HardlyAny;
        best = drawing_.Get(DrawingPosition);
      }
    MoveGroup(group_, best - drawing_.Get(DrawingPosition));
  }

  void LookAlongGeometry(Feature& guide) {
    constexpr double Aside = 0.5;
    const Standoff stand(drawing_, hook_, WayOffTarget(guide));
    const auto reachesTo = [&](const QORMathPoint2D& point) {
      HoldLinkAt(guide, point);
      const QORMathPoint2D position = stand.PositionAt(drawing_, HeldPointOf(guide), WayOffTarget(guide));
      MoveGroup(group_, position - drawing_.Get(DrawingPosition));
      return QORIsNoLength(HeldPointOf(guide).DistanceTo(point));
    };
    const QORMathVector2D along = WayOffTarget(guide).Turned(QORPI / 2);
    // Beside the size of a low step it does so nowhere, but elsewhere its leader may cross no other. Where it is one of
    // several, these would have to come along.
    const bool isOnlyOne = RGEsOf(*guide.Get(LinkTarget)).size() == 1;
    const bool hasToPointClearly = !isOnlyOne || fewest_ < Unbearable || PointsClearly(drawing_);
    for (const QORMathPoint2D& start : StartsOnFace(guide))
      for (const double distance : DistancesAlong) {
        const QORAttempt trial;
        // Near the rim it might mean the next face. Opposite, that is no nearer than here, and a shoulder may be low.
        const double further = distance == 0 ? Aside : distance + std::copysign(ClearOfEdge, distance);
        if (reachesTo(start + along * further) && reachesTo(start + along * distance) &&
            (!hasToPointClearly || PointsClearly(drawing_)) && !critic_.SeesEdgeAtArrowOf(drawing_))
          LookAt(WaysRoundHook(), std::abs(distance) / 2);
      }
  }

  // And, in line with a size, on the other side of that line and at its other end.
  std::vector<Way> WaysRoundHook() const {
    std::vector<Way> ways = WaysAllRound(drawing_);
    if (!StandsInLine(drawing_)) return ways;
    std::vector<Way> inLine = WaysThatStayInLine(drawing_);
    inLine.push_back(WayFromOtherEnd(drawing_));
    for (const Way& way : inLine)
      for (const double further : {0, 5, 10, 15, 20})
        if (further <= way.room) ways.push_back({.start = way.start + way.direction * further});
    return ways;
  }

  // On all sides of a hole or shaft that is seen end on, with its leader in line with the centre.
  void LookRoundCentre(Feature& guide) {
    constexpr int Directions = 24;
    constexpr double Closest = 10, Step = 5, Furthest = 40;
    const TargetOfLink target(guide);
    const std::optional<QORMathPoint2D> centre = target.CentreSeenAt(target.Held());
    const bool isOnOutline = target.AngleAt(target.Held()).has_value();
    if (!centre || !isOnOutline) return;
    const bool hasToPointClearly = PointsClearly(drawing_);
    for (int each = 0; each < Directions && fewest_ >= HardlyAny; ++each) {
      const QORAttempt trial;
      const QORMathVector2D off = QORMathVector2D(0, 1).Turned(2 * QORPI * each / Directions);
      HoldLinkAt(guide, *centre + off * hook_.DistanceTo(*centre));
      FollowLinks(drawing_);
      MoveGroup(group_, *HookOf(drawing_) + off * Closest - StandingPointOf(drawing_, off));
      if ((hasToPointClearly && !PointsClearly(drawing_)) || critic_.SeesEdgeAtArrowOf(drawing_)) continue;
      std::vector<Way> ways;
      for (double further = 0; further <= Furthest - Closest; further += Step) ways.push_back({.start = off * further});
      LookAt(ways, 0);
    }
  }

  void LookAt(const std::vector<Way>& ways, double complaintsAboutArrow) {
    const QORAttempt trial;
    const QORMathPoint2D position = drawing_.Get(DrawingPosition);
    const Area text = BoxOfDrawing(drawing_);
    const QORMathVector2D side = SideOfHook(drawing_);
    // Through the material, its arrow would be read as that of what lies behind.
    const auto standsBehind = [&] { return (MiddleOf(drawing_) - *HookOf(drawing_)) * side < -QORFunctionEpsg(); };
    for (const Way& way : ways) {
      if (fewest_ < complaintsAboutArrow + HardlyAny) return;
      const Area place = Moved(text, way.start);
      if (critic_.SeesTextIn(place) || critic_.RulesOut(place, fewest_ - complaintsAboutArrow)) continue;
      MoveGroup(group_, position + way.start - drawing_.Get(DrawingPosition));
      if (standsBehind()) continue;
      const double complaints = complaintsAboutArrow + critic_.ComplaintsAbout(group_, fewest_ - complaintsAboutArrow);
      if (complaints >= fewest_) continue;
      fewest_ = complaints;
      best_ = {*HookOf(drawing_), drawing_.Get(DrawingPosition)};
    }
  }

  Feature& drawing_;
  const Features group_;
  const TextsStay textsStay_{group_}, masterStays_{{&FirstMasterOf(drawing_)}};
  const QORMathPoint2D hook_;
  Critic critic_;
  double fewest_ = 0;
  std::optional<Place> best_;
};

}  // namespace

QORMathVector2D FindBetterPlace(Feature& drawing, bool arrowStays) {
  const std::optional<QORMathPoint2D> hook = HookOf(drawing);
  if (!hook || AllLeadersOf(drawing).empty() || IsPutByHand(drawing)) return {};
  const QORMathVector2D before = drawing.Get(DrawingPosition) - *hook;
  const Features links = LinksToGeometry(drawing);
  const bool isFixed = links.size() != 1 || HoldsWhereClicked(*links.front()) || DrawingKind::Of(drawing).marksPlace;
  BetterPlace(drawing, *hook).Find(arrowStays || isFixed ? nullptr : links.front());
  // In line with a size it may have no other place.
  if (StandsInLine(drawing) && CoversText(drawing)) MoveOthersAside(drawing);
  return drawing.Get(DrawingPosition) - *HookOf(drawing) - before;
}

void FindBetterPlaceWithSize(Feature& drawing) {
  FindBetterPlace(drawing, true);
  HoldBesideMaster(drawing);
  LeaveLineForValue(drawing);
}

void LetOthersFindBetterPlaces(Feature& drawing) {
  const Cover own(drawing);
  const Features others = DrawingsNear(drawing, own, [&](const Cover& each) {
    return !each.drawing->Is(DimensionDrawingType) && !IsPutByHand(*each.drawing) &&
           ComplaintsAbout(own, each) >= MostBearable;
  });
  if (others.size() > MostAsked) return;
  for (Feature* other : others) {
    if (StandsInLine(*other)) {
      FindBetterPlaceWithSize(*other);
      continue;
    }
    const QORMathPoint2D before = other->Get(DrawingPosition);
    FindBetterPlace(*other, true);
    NoteDetour(*other, other->Get(DrawingPosition) - before);
  }
  ClearValues(drawing);
}

}  // namespace host
