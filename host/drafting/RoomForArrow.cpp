#include "drafting/RoomForArrow.h"

#include <ranges>

#include "drafting/ArrowEnds.h"
#include "drafting/BetterPlace.h"
#include "drafting/Clearance.h"
#include "drafting/Crowding.h"
#include "drafting/Detour.h"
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

namespace host {
namespace {

QORMathVector2D StepAsideFromHook(Feature& drawing, const QORMathVector2D& outward) {
  const Feature* hook = GuidingLinkOf(drawing);
  return StepAside(drawing, WaysAroundHook(drawing, hook ? WayOffTarget(*hook) : outward));
}

// Where it finds no clear place with its leader square to the surface, it may find one aslant.
QORMathVector2D StepAsideSquareOrAslant(Feature& drawing, Feature& guide, const QORMathVector2D& outward) {
  const QORMathVector2D way = StepAsideFromHook(drawing, outward);
  if (IsClear(drawing)) return way;
  QORAttempt attempt;
  LetPointAslant(guide, true);
  MoveDrawing(drawing, -way);
  const QORMathVector2D wayAslant = StepAsideFromHook(drawing, outward);
  return SUCCEEDED(attempt.KeepIf(OkIf(IsClear(drawing)))) ? wayAslant : way;
}

QORMathVector2D StepAsideWithArrow(Feature& drawing, const QORMathVector2D& outward, bool arrowsStay) {
  if (MakeRoomOnTarget(drawing, outward)) return {};
  const Features links = LinksToGeometry(drawing);
  Feature* guide = links.empty() ? nullptr : links.front();
  if (guide && guide->Get(PointsAslant)) LetPointAslant(*guide, false);
  const bool isSquare = guide && guide->Get(SquareWay).Norm() > 0;
  if (!arrowsStay) {
    LeadArrowsClear(drawing);
    if (isSquare && !HoldsWhereClicked(*guide)) LeadPastTexts(drawing);
  }
  const QORMathVector2D way =
      isSquare ? StepAsideSquareOrAslant(drawing, *guide, outward) : StepAsideFromHook(drawing, outward);
  if (!arrowsStay) LeadTowardsCentre(drawing);
  return way;
}

// Looks for a place for an arrow along its geometry, first where it is, then opposite.
class RoomForArrow {
public:
  RoomForArrow(Feature& drawing, Feature& guide)
      : drawing_(drawing),
        guide_(guide),
        stand_(drawing, HeldPointOf(guide), WayOffTarget(guide)),
        along_(WaysBeside(WayOffTarget(guide)).front().direction),
        starts_(StartsOnFace(guide)) {}

  void Find() {
    if (!FindsClearPlace()) GoTo(starts_.front());
  }

private:
  bool FindsClearPlace() {
    for (const QORMathPoint2D& start : starts_)
      for (const double distance : DistancesAlong)
        if (SlidesTo(start, distance) && IsClear(drawing_) && PointsClearly(drawing_) && !CrossesLeaders(drawing_))
          return true;
    return false;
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
  const Standoff stand_;
  const QORMathVector2D along_;
  const Points2D starts_;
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
  const TextsStay textStays({&drawing});
  const QORMathVector2D way = StepAsideWithArrow(drawing, outward, arrowsStay);
  return way + FindBetterPlace(drawing, arrowsStay);
}

void FindRoomForArrow(Feature& drawing, Feature& guide) {
  const TextsStay textStays({&drawing});
  RoomForArrow(drawing, guide).Find();
}

void FindRoomAnew(Feature& drawing) {
  const Features links = LinksToGeometry(drawing);
  const bool isPlacedOnGeometry = !links.empty() && !LinkToMaster(drawing) && !DrawingKind::Of(drawing).marksPlace;
  if (!isPlacedOnGeometry || StandsOnSurface(drawing) || HoldsWhereClicked(*links.front())) return;
  TakeBackDetour(drawing);
  const auto [ends, position] = PlaceMadeAnew(drawing, links);
  for (std::size_t each = 0; each < links.size(); ++each)
    if (!HoldsWhereClicked(*links[each])) StepAsideTo(*links[each], ends[each]);
  const QORMathVector2D further = position - drawing.Get(DrawingPosition);
  MoveDrawing(drawing, further);
  NoteDetour(drawing, further);
}

}  // namespace host
