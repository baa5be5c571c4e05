#include "drafting/RoomForArrow.h"

#include <algorithm>
#include <array>
#include <ranges>
#include <span>
#include <tuple>
#include <utility>

#include "drafting/ArrowEnds.h"
#include "drafting/BetterPlace.h"
#include "drafting/Clearance.h"
#include "drafting/Crowding.h"
#include "drafting/Hook.h"
#include "drafting/InTheWay.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/Standoff.h"
#include "drafting/SymbolOnSurface.h"
#include "drafting/TargetOfLink.h"
#include "geometry/Shape.h"
#include "model/Attempt.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// Of what is round, unless it is half a wall.
Points2D OnOtherOutline(const Feature& link) {
  const std::vector<Shape> shapes = ShapesOf(*link.Get(LinkTarget));
  const QORMathPoint point = HeldPointInSpace(link);
  const Shape* wall = NearestOf(shapes, point);
  if (!wall || !wall->IsRoundWall()) return {};
  const QORMathPoint opposite = point + (wall->Axis().Project(point) - point) * 2;
  if (!HoldsPoint(*link.Get(LinkTarget), opposite)) return {};
  return {PlaneOfDrawing(DrawingAbove(link)).To2D(opposite)};
}

QORMathVector2D StepAsideWithArrow(Feature& drawing, const QORMathVector2D& outward, bool arrowsStay = false) {
  if (MakeRoomOnTarget(drawing, outward)) return {};
  const Features links = LinksToGeometry(drawing);
  Feature* guide = links.empty() ? nullptr : links.front();
  if (guide && guide->Get(PointsAslant)) LetPointAslant(*guide, false);
  const bool isSquare = guide && guide->Get(SquareWay).Norm() > 0;
  if (!arrowsStay) LeadArrowsClear(drawing);
  if (!arrowsStay && isSquare && !HoldsWhereClicked(*guide)) LeadPastTexts(drawing);
  const auto stepAside = [&] {
    const Feature* hook = GuidingLinkOf(drawing);
    return StepAside(drawing, WaysAroundHook(drawing, hook ? WayOffTarget(*hook) : outward));
  };
  QORMathVector2D way = stepAside();
  if (isSquare && !IsClear(drawing)) {
    QORAttempt attempt;
    LetPointAslant(*guide, true);
    MoveDrawing(drawing, -way);
    const QORMathVector2D wayAslant = stepAside();
    if (SUCCEEDED(attempt.KeepIf(OkIf(IsClear(drawing))))) way = wayAslant;
  }
  if (!arrowsStay) {
    LeadTowardsCentre(drawing);
    UncrossLeaders(drawing);
  }
  return way;
}

// Looks for a place for an arrow along its geometry, first where it is, then opposite.
class RoomForArrow {
public:
  RoomForArrow(Feature& drawing, Feature& guide)
      : drawing_(drawing),
        guide_(guide),
        standsOnSurface_(StandsOnSurface(drawing)),
        stand_(drawing, HeldPointOf(guide), WayOffTarget(guide)),
        along_(WaysBeside(WayOffTarget(guide)).front().direction),
        starts_{HeldPointOf(guide), OppositeOnFace(guide)},
        otherOutline_(OnOtherOutline(guide)) {}

  void Find() {
    if (standsOnSurface_) {
      if (!FindsClearPlace(starts_)) GoTo(starts_.front());
      return;
    }
    if (!FindsPlace(starts_) && !FindsPlace(otherOutline_)) GoTo(leastFlawedPlace_);
  }

private:
  static constexpr double Distances[] = {0, 7, -7, 14, -14, 21, -21};
  // Of a place where its frame has to give way.
  enum class Flaw { None, ArrowNearOthers, LeaderBent, FrameFarOff, OnPart, LeadersCross, NotClear, OverText };

  bool FindsPlace(std::span<const QORMathPoint2D> starts) { return FindsClearPlace(starts) || FindsPlaceForArrow(); }

  bool FindsClearPlace(std::span<const QORMathPoint2D> starts) {
    for (const QORMathPoint2D& start : starts)
      for (std::size_t each = 0; each < std::size(Distances); ++each) {
        if (!SlidesTo(start, Distances[each])) continue;
        if (IsClear(drawing_) && PointsClearly(drawing_) && !CrossesLeaders(drawing_)) return true;
        reached_[each].push_back(start + along_ * Distances[each]);
      }
    return false;
  }

  // There its frame gives way, and the arrow goes only as far as it must.
  bool FindsPlaceForArrow() {
    for (Points2D& reached : reached_) {
      const Points2D places = std::exchange(reached, {});
      std::pair<Flaw, double> least{Flaw::OverText, QORMathInfinite};
      QORMathPoint2D best;
      for (const QORMathPoint2D& place : places)
        if (const auto each = FlawAt(place); each < least) std::tie(least, best) = std::tie(each, place);
      if (least.first == Flaw::None) return GoTo(best);
      if (least.first < leastFlaw_) std::tie(leastFlaw_, leastFlawedPlace_) = std::tie(least.first, best);
    }
    return false;
  }

  // And how far its frame goes there.
  std::pair<Flaw, double> FlawAt(const QORMathPoint2D& place) {
    const QORAttempt trial;
    if (!GoTo(place) || HasArrowInText(drawing_)) return {Flaw::OverText, QORMathInfinite};
    const double way = StepAsideWithArrow(drawing_, WayOffTarget(guide_)).Norm();
    const bool pointsClearly = PointsClearly(drawing_), isStraight = LeadsStraight(drawing_);
    if (!IsClear(drawing_) || !(pointsClearly || isStraight))
      return {CoversText(drawing_) ? Flaw::OverText : Flaw::NotClear, way};
    if (CrossesLeaders(drawing_)) return {Flaw::LeadersCross, way};
    if (LiesOn(PartInView(drawing_), CoverNow(drawing_))) return {Flaw::OnPart, way};
    const Flaw ofLeader = !isStraight ? Flaw::LeaderBent : pointsClearly ? Flaw::None : Flaw::ArrowNearOthers;
    return {way > Nearby ? Flaw::FrameFarOff : ofLeader, way};
  }

  // Near the rim it might mean the next face.
  bool SlidesTo(const QORMathPoint2D& start, double distance) {
    const double further = distance + std::copysign(ClearOfEdge, distance);
    return (distance == 0 || GoTo(start + along_ * further)) && GoTo(start + along_ * distance);
  }

  // Not beyond its rim: there the geometry is reached only askew, and the link would remember that place as its own.
  bool GoTo(const QORMathPoint2D& point) {
    QORAttempt attempt;
    HoldLinkAt(guide_, point);
    const QORMathPoint2D held = HeldPointOf(guide_);
    const QORMathVector2D outward = WayOffTarget(guide_);
    MoveDrawing(drawing_, stand_.PositionAt(drawing_, held, outward) - drawing_.Get(DrawingPosition));
    return SUCCEEDED(attempt.KeepIf(OkIf(QORIsNoLength((point - held) * outward.Turned(QORPI / 2)))));
  }

  Feature& drawing_;
  Feature& guide_;
  const bool standsOnSurface_;  // it may get an arrow later, which finds its own place
  const Standoff stand_;
  const QORMathVector2D along_;
  const std::array<QORMathPoint2D, 2> starts_;
  std::array<Points2D, std::size(Distances)> reached_;  // not clear, nor judged yet
  const Points2D otherOutline_;
  Flaw leastFlaw_ = Flaw::OverText;
  QORMathPoint2D leastFlawedPlace_ = starts_.front();
};

// The edge of a face may be what is nearest to where the user has clicked. The program puts no arrow there.
void LeaveOutline(Feature& link) {
  const QORMathPoint within = WithinFace(*link.Get(LinkTarget), TargetOfLink(link).Held().point);
  HoldLinkAt(link, PlaneOfDrawing(DrawingAbove(link)).To2D(within));
}

struct PlaceOfDrawing {
  Points2D ends;  // of its arrows
  QORMathPoint2D position;
};

// Where it would stand if it were made now. It stays where it is.
PlaceOfDrawing PlaceMadeAnew(Feature& drawing, const Features& links) {
  const QORAttempt trial;
  LeaveOutline(*links.front());
  if (IsPutByHand(drawing)) {
    LeadArrowsClear(drawing);
  } else {
    for (const Way& way : WaysFromStraightOff(drawing) | std::views::take(1)) MoveDrawing(drawing, way.start);
    FindRoomForArrow(drawing, *links.front());
    MakeRoom(drawing, WayOffTarget(*links.front()));
  }
  PlaceOfDrawing place{.position = drawing.Get(DrawingPosition)};
  for (const Feature* link : links) place.ends.push_back(HeldPointOf(*link));
  return place;
}

}  // namespace

QORMathVector2D MakeRoom(Feature& drawing, const QORMathVector2D& outward, bool arrowsStay) {
  const QORMathVector2D way = StepAsideWithArrow(drawing, outward, arrowsStay);
  return way + FindBetterPlace(drawing, arrowsStay);
}

void FindRoomForArrow(Feature& drawing, Feature& guide) { RoomForArrow(drawing, guide).Find(); }

void FindRoomAnew(Feature& drawing) {
  const Features links = LinksToGeometry(drawing);
  const bool isPlacedOnGeometry = !links.empty() && !LinkToMaster(drawing) && !DrawingKind::Of(drawing).marksPlace;
  if (!isPlacedOnGeometry || HoldsWhereClicked(*links.front())) return;
  TakeBackDetour(drawing);
  const auto [ends, position] = PlaceMadeAnew(drawing, links);
  for (std::size_t each = 0; each < links.size(); ++each)
    if (!HoldsWhereClicked(*links[each])) StepAsideTo(*links[each], ends[each]);
  const QORMathVector2D further = position - drawing.Get(DrawingPosition);
  MoveDrawing(drawing, further);
  NoteDetour(drawing, further);
}

}  // namespace host
