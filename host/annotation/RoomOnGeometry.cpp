#include "annotation/RoomOnGeometry.h"

#include <algorithm>

#include "annotation/AnnotationStore.h"
#include "drafting/ArrowEnds.h"
#include "drafting/BetterPlace.h"
#include "drafting/Clearance.h"
#include "drafting/Covering.h"
#include "drafting/Critic.h"
#include "drafting/Crowding.h"
#include "drafting/DimensionOrder.h"
#include "drafting/DimensionPlace.h"
#include "drafting/FrameStore.h"
#include "drafting/Hook.h"
#include "drafting/InTheWay.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/RoomAtValue.h"
#include "drafting/RoomForArrow.h"
#include "drafting/Stand.h"
#include "drafting/Standoff.h"
#include "drafting/SymbolOnSurface.h"
#include "drafting/TextStore.h"
#include "model/Attempt.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

// What points at the lower edge of a frame goes to the upper one where that reads better, or the other way round.
void StandAtBetterEdge(Feature& drawing) {
  const auto leaders = drawing.Items(LeadersOf);
  Feature* link = leaders.empty() ? nullptr : LinkOf(*leaders.front());
  const Feature* frame = link ? MasterBehind(*link) : nullptr;
  if (!frame || !frame->Is(FrameDrawingType) || IsPutByHand(drawing)) return;
  const auto complaints = [&] { return Critic(drawing, HeldPointOf(*link)).ComplaintsAbout({&drawing}); };
  const double now = complaints();
  if (now < MostBearable) return;
  QORAttempt attempt;
  const QORMathVector2D up = DirectionOfDrawing(*frame).Turned(QORPI / 2);
  const auto toOtherSide = [&](const QORMathPoint2D& point) { return up * (2 * ((MiddleOf(*frame) - point) * up)); };
  const QORMathPoint2D hook = HeldPointOf(*link);
  MoveDrawing(drawing, toOtherSide(MiddleOf(drawing)));
  HoldLinkAt(*link, hook + toOtherSide(hook));
  attempt.KeepIf(OkIf(complaints() <= now - LeastRelief));
}

// First further off, where its leader crosses no other. In line with a size, that is away from the part.
void StepAsideOnMaster(Feature& drawing, const Feature& link) {
  FollowLinks(drawing);
  const bool isInLine = StandsInLine(drawing);
  StandAtBetterEdge(drawing);
  if (FindsPlaceAtValue(drawing)) return HoldBesideMaster(drawing);
  if (isInLine ? IsClear(drawing, PartInView(drawing)) : !CoversText(drawing)) {
    if (FindBetterPlace(drawing, true).Norm() > 0) HoldBesideMaster(drawing);
    return;
  }
  const QORMathVector2D off = drawing.Get(DrawingPosition) - HeldPointOf(link);
  const bool hasWayOff = off.Norm() > QORFunctionEpsg();
  host::StepAside(drawing, isInLine ? WaysInLine(drawing) : WaysFurtherOff(hasWayOff ? off : QORMathVector2D(0, -1)));
  FindBetterPlace(drawing, true);
  HoldBesideMaster(drawing);
}

void StepAsideOnGeometry(Feature& drawing, Feature& guide) {
  const QORMathVector2D way = MakeRoom(drawing, WayOffTarget(guide));
  if (guide.Father() == &drawing && way.Norm() > 0) HoldLinkAt(guide, drawing.Get(DrawingPosition));
}

void StepClear(Feature& drawing) {
  const Feature* annotation = ShownBy(drawing);
  if (annotation && !IsPutByHand(drawing) && !IsClear(drawing, PartInView(drawing))) StepAside(*annotation);
}

void LeadClear(const Features& pointing) {
  if (pointing.size() > MostAsked) return;
  for (Feature* each : pointing) {
    LeadArrowsClear(*each);
    StepClear(*each);
  }
}

}  // namespace

Feature* GuideAmong(const Features& links, const Feature& drawing) {
  const auto ofLeader = std::ranges::find_if(links, [&](const Feature* link) { return link->Father() != &drawing; });
  return ofLeader != links.end() ? *ofLeader : links.empty() ? nullptr : links.front();
}

Feature* GuideOf(const Feature& annotation) {
  const Feature* drawing = annotation.Is(AnnotationType) ? annotation.Get(Drawing) : nullptr;
  return drawing && !LinkToMaster(*drawing) ? GuideAmong(AllLinksOf(*drawing), *drawing) : nullptr;
}

bool HoldsOnGeometry(const Feature& annotation) {
  const Feature* guide = GuideOf(annotation);
  return guide && Feature::Of(guide->Get(LinkTarget), TTRSType);
}

bool IsOnHole(const Feature& link) {
  Feature* geometry = Feature::Of(link.Get(LinkTarget), TTRSType);
  return geometry && PointAcrossHole(ShapesOf(*geometry), HeldPointInSpace(link));
}

void StepAside(const Feature& annotation) {
  Feature *drawing = annotation.Get(Drawing), *guide = GuideOf(annotation);
  const Feature* link = drawing ? OwnLinkToMaster(*drawing) : nullptr;
  if (link)
    StepAsideOnMaster(*drawing, *link);
  else if (guide && guide->Get(LinkTarget))
    StepAsideOnGeometry(*drawing, *guide);
  else
    return;
  LeaveLineForValue(*drawing);
  TurnOffHoles(*drawing);
  LetOthersFindBetterPlaces(*drawing);
}

void StandLikeNew(const Feature& annotation) {
  constexpr double Distance = 20;
  Feature* guide = GuideOf(annotation);
  if (!guide) return;
  Feature& drawing = *annotation.Get(Drawing);
  const QORMathVector2D outward = WayOffTarget(*guide) * (IsOnHole(*guide) ? -1 : 1);
  StandAt(drawing, HeldPointOf(*guide) + outward * Distance, outward);
  FindRoomOnGeometry(annotation);
  StepAside(annotation);
}

void FindRoomOnGeometry(const Feature& annotation) {
  Feature* guide = GuideOf(annotation);
  if (guide && guide->Get(LinkTarget)) FindRoomForArrow(*annotation.Get(Drawing), *guide);
}

void ClearLines(Feature& dimension) {
  LeadClear(PointingAtLineOf(dimension));
  SlideOffArrows(dimension);
  ClearValues(dimension, OthersTurn::No);  // the arrows may still make room
  LeadClear(PointingAtExtensionLinesOf(dimension));
  for (Feature* other : OnExtensionLinesOf(dimension)) {
    const Feature *annotation = ShownBy(*other), *guide = annotation ? GuideOf(*annotation) : nullptr;
    const bool mayMoveArrow =
        guide && IsOfLeader(*guide) && !HoldsWhereClicked(*guide) && !DrawingKind::Of(*other).marksPlace;
    if (mayMoveArrow) FindRoomOnGeometry(*annotation);
    if (!IsClear(*other, PartInView(*other))) GoElsewhere(*other);
    // Rather far off than struck through.
    StepClear(*other);
  }
  LetOthersFindBetterPlaces(dimension);
}

void LeadSizesOffArrowsOf(Feature& drawing) {
  for (Feature* size : SizesPointedAtBy(drawing)) ClearLines(*size);
  for (Feature* size : MeetingOnClickedArrow(drawing)) {
    if (!MayGoFurtherOut(*size)) continue;
    PlaceInOrder(*size);
    ClearLines(*size);
  }
}

}  // namespace host::zeq
