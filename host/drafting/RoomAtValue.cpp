#include "drafting/RoomAtValue.h"

#include <algorithm>
#include <functional>

#include "drafting/BetterPlace.h"
#include "drafting/Clearance.h"
#include "drafting/Covering.h"
#include "drafting/Critic.h"
#include "drafting/Crowding.h"
#include "drafting/Detour.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLineUp.h"
#include "drafting/DimensionOrder.h"
#include "drafting/Drawing.h"
#include "drafting/FrameStore.h"
#include "drafting/Hook.h"
#include "drafting/InTheWay.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/TextStore.h"
#include "model/Archive.h"
#include "model/Attempt.h"

namespace host {
namespace {

// Of the leader that a frame has only while it is away from the value.
constexpr Attribute<bool> PointsInsteadOfValue{"PointsInsteadOfValue"};
const UndeclaredKeys ofLeaders{&PointsInsteadOfValue};

const Feature& SizeUnder(const Feature& drawing) { return *MasterBehind(*OwnLinkToMaster(drawing)); }

CoveredArea ValueWithTextsAt(const Feature& size, const Feature& guest) {
  CoveredArea value(size);
  for (const Feature* other : DrawingsLinkedTo(*ShownBy(size))) {
    if (other == &guest || !HangsOnValue(*other)) continue;
    const CoveredArea text(*other);
    value.from.y = std::min(value.from.y, text.from.y);
    value.to.y = std::max(value.to.y, text.to.y);
  }
  return value;
}

// To below the value, above that and beside it.
std::vector<QORMathVector2D> WaysToValue(const Feature& drawing) {
  const CoveredArea value = ValueWithTextsAt(SizeUnder(drawing), drawing), own(drawing);
  const QORMathVector2D extent = own.to - own.from;
  const double below = value.from.y - Gap - extent.y, above = value.to.y + Gap, toLeftEnd = value.to.x - extent.x;
  return {QORMathPoint2D(value.from.x, below) - own.from,
          QORMathPoint2D(toLeftEnd, below) - own.from,
          QORMathPoint2D(value.from.x, above) - own.from,
          QORMathPoint2D(toLeftEnd, above) - own.from,
          QORMathPoint2D(value.to.x + Gap, value.from.y) - own.from,
          QORMathPoint2D(value.from.x - Gap - extent.x, value.from.y) - own.from};
}

// A text close by, or a line along its edge.
bool HasStrangerBeside(const Feature& drawing) {
  constexpr double CloseBy = 5;
  Cover room(drawing);
  room.textWithMargin = WithMargin(room.text, CloseBy);
  const auto touches = std::bind_front(&Overlap, WithMargin(room.text, Gap));
  const auto isBeside = [&](const Cover& other) {
    return (Overlap(room.textWithMargin, other.text) || std::ranges::any_of(other.slimLines, touches)) &&
           &HeadOfFamily(*other.drawing) != &HeadOfFamily(drawing);
  };
  return !DrawingsNear(drawing, room, isBeside).empty();
}

bool IsReadOver(const PartInView& part, Feature& drawing) {
  return !CoversText(drawing) && !LiesInHole(part, CoverNow(drawing)) && !HasStrangerBeside(drawing);
}

PartInView PartUnder(const Feature& size) { return PartInView(size).WithoutOthers(); }

double SharedLength(double from, double to, double otherFrom, double otherTo) {
  return (std::min(to, otherTo) - std::max(from, otherFrom)) / std::min(to - from, otherTo - otherFrom);
}

bool IsNextToValue(const Feature& drawing) {
  constexpr double NextTo = 10;
  const auto [from, to] = ValueWithTextsAt(SizeUnder(drawing), drawing);
  return Overlap(WithMargin(BoxOfDrawing(drawing), NextTo), AreaBetween(from, to));
}

// A frame stands below the value or beside it. One that has grown since then may reach there by a single character.
bool BelongsToValue(const Feature& drawing) {
  if (!drawing.Is(FrameDrawingType)) return true;
  if (!IsNextToValue(drawing)) return false;
  const CoveredArea value(SizeUnder(drawing)), own(drawing);
  return SharedLength(own.from.x, own.to.x, value.from.x, value.to.x) > 0.5 ||
         SharedLength(own.from.y, own.to.y, value.from.y, value.to.y) > 0.5;
}

bool StandsAtValue(Feature& drawing, PlaceAtValue demand) {
  const Feature& size = SizeUnder(drawing);
  const auto isCovered = std::bind_front(&Overlap, CoverNow(drawing).text);
  if (CoversText(drawing) || std::ranges::any_of(CoverNow(size).slimLines, isCovered)) return false;
  if (demand == PlaceAtValue::Uncovered) return !drawing.Is(FrameDrawingType) || IsNextToValue(drawing);
  if (!BelongsToValue(drawing)) return false;
  if (demand == PlaceAtValue::NearOthers) return !LiesInHole(PartUnder(size), CoverNow(drawing));
  return IsReadOver(PartUnder(size), drawing) &&
         (demand == PlaceAtValue::Read || !LiesOn(PartInView(drawing), CoverNow(drawing)));
}

bool GoesToValue(Feature& drawing, PlaceAtValue worst = PlaceAtValue::Read) {
  const Features group = GroupOf(drawing, &HasPlaceBesideMaster);
  const std::vector<QORMathVector2D> ways = WaysToValue(drawing);
  for (const PlaceAtValue demand :
       {PlaceAtValue::OffEdges, PlaceAtValue::Read, PlaceAtValue::NearOthers, PlaceAtValue::Uncovered}) {
    if (demand > worst) break;
    for (const QORMathVector2D& way : ways) {
      MoveGroup(group, way);
      if (StandsAtValue(drawing, demand)) return true;
      MoveGroup(group, -way);
    }
  }
  return false;
}

// Where the value has no room beside it, both go elsewhere: alone, a text would be read as that of another size.
bool TakesSizeAlong(Feature& drawing) {
  Feature& size = *MasterBehind(*OwnLinkToMaster(drawing));
  if (IsPutByHand(size)) return false;
  for (const QORMathVector2D& way : WaysToValue(drawing)) {
    QORAttempt attempt;
    MoveGroup(GroupOf(drawing, &HasPlaceBesideMaster), way);
    HoldBesideMaster(drawing);
    PlaceInOrder(size);
    // Then there is no room for them on the other sides of the value either.
    if (CoversText(size)) return false;
    if (SUCCEEDED(attempt.KeepIf(OkIf(StandsAtValue(drawing, PlaceAtValue::Read))))) return true;
  }
  return false;
}

double ComplaintsAbout(Feature& drawing, const QORMathPoint2D& arrowEnd) {
  return Critic(drawing, arrowEnd).ComplaintsAbout({&drawing});
}

// Several arrows tell of more than its size does, and so does one all around.
bool NeedsArrows(const Feature& drawing) {
  const Features leaders = AllLeadersOf(drawing);
  return leaders.size() > 1 || (leaders.size() == 1 && leaders.front()->Get(LeaderAnchorSymbol));
}

bool MayLeaveLine(const Feature& drawing) {
  return drawing.Is(FrameDrawingType) && StandsInLine(drawing) && !IsPutByHand(drawing) && !NeedsArrows(drawing);
}

// Without an arrow, even close by others if it has to.
bool GoesFromLineToValue(Feature& frame, bool hasTo) {
  Feature& size = *MasterBehind(*OwnLinkToMaster(frame));
  for (Feature* leader : frame.Get(LeadersOf)) leader->Remove();
  if (!MakeLink(frame, PositionLinkType, size, QORAnchorDimensionValue)) return false;
  if (!GoesToValue(frame, hasTo ? PlaceAtValue::NearOthers : PlaceAtValue::Read) && !(hasTo && TakesSizeAlong(frame)))
    return false;
  HoldBesideMaster(frame);
  ForgetDetour(frame);
  return true;
}

// With an arrow, a frame that has no good place at the value is still read with its own size.
bool GoesFromValueToLine(Feature& frame) {
  constexpr double Unbearable = 70;
  Feature& size = *MasterBehind(*OwnLinkToMaster(frame));
  if (!frame.Is(FrameDrawingType) || !WayOfExtension(size)) return false;
  const double atValue = std::min(ComplaintsAbout(frame, frame.Get(DrawingPosition)), Unbearable);
  QORAttempt attempt;
  if (!MakeLink(frame, PositionLinkType, size, QORAnchorDimensionLineEnd)) return false;
  MakeLink(AddLeader(frame, frame.Get(DrawingPosition)), PositionLinkType, size, QORAnchorDimensionLineEnd);
  MoveGroup(GroupOf(frame, &HasPlaceBesideMaster), WayFromOtherEnd(frame).start);
  FindBetterPlace(frame, true);
  const bool isAlone = AtEndOfLine(size, SideOfHook(frame)).size() == 1;  // two would share a leader
  const bool isRead = isAlone && PointsAlongLine(frame) && !CoversText(frame);
  return SUCCEEDED(attempt.KeepIf(OkIf(isRead && ComplaintsAbout(frame, *HookOf(frame)) <= atValue - LeastRelief)));
}

bool GoesToBearablePlace(Feature& drawing) {
  const bool hasRoomAtValue = GoesToValue(drawing, PlaceAtValue::Uncovered);
  return GoesFromValueToLine(drawing) || hasRoomAtValue;
}

// A datum tells all others where to begin. So a frame leaves it the line when both have no room there.
void GetLineFromFrames(Feature& datum) {
  const Feature& size = *MasterBehind(*OwnLinkToMaster(datum));
  for (Feature* frame : PointsAlongLine(datum) ? Features() : DrawingsLinkedTo(*ShownBy(size))) {
    if (!MayLeaveLine(*frame)) continue;
    QORAttempt attempt;
    if (!GoesFromLineToValue(*frame, true)) continue;
    FindBetterPlace(datum, true);
    HoldBesideMaster(datum);
    if (SUCCEEDED(attempt.KeepIf(OkIf(PointsAlongLine(datum) && !CoversText(datum))))) return;
  }
}

}  // namespace

bool HangsOnValue(const Feature& drawing) {
  const Feature* link = OwnLinkToMaster(drawing);
  return link && !drawing.Is(RoughnessDrawingType) && drawing.Items(LeadersOf).empty() &&
         MasterBehind(*link)->Is(DimensionDrawingType) && !HoldsOnLine(*link);
}

bool FindsPlaceAtValue(Feature& drawing) {
  if (!HangsOnValue(drawing)) return false;
  const bool isThere = BelongsToValue(drawing) && IsReadOver(PartUnder(SizeUnder(drawing)), drawing);
  return isThere || GoesToValue(drawing) || TakesSizeAlong(drawing) || GoesToBearablePlace(drawing);
}

void KeepToValue(Feature& drawing, PlaceAtValue bearable) {
  if (!HangsOnValue(drawing) || IsPutByHand(drawing) || StandsAtValue(drawing, bearable)) return;
  if (GoesToValue(drawing) || GoesToBearablePlace(drawing)) HoldBesideMaster(drawing);
}

bool LeavesLineToDatum(Feature& frame) {
  return MayLeaveLine(frame) && GoesFromLineToValue(frame, false) &&
         ComplaintsAbout(frame, frame.Get(DrawingPosition)) < LeastRelief;
}

void LeaveLineForValue(Feature& drawing) {
  if (drawing.Is(DatumFeatureDrawingType) && StandsInLine(drawing) && !IsPutByHand(drawing))
    return GetLineFromFrames(drawing);
  if (!MayLeaveLine(drawing)) return;
  const double inLine = ComplaintsAbout(drawing, *HookOf(drawing));
  if (inLine < LeastRelief) return;
  // Askew, its arrow would mean the surface: rather close by others.
  const bool isAskew = !PointsAlongLine(drawing);
  QORAttempt attempt;
  if (!GoesFromLineToValue(drawing, isAskew)) return;
  if (!isAskew && ComplaintsAbout(drawing, drawing.Get(DrawingPosition)) > inLine - LeastRelief) return;
  attempt.KeepIf(S_OK);
}

void PointWhereAwayFromValue(Feature& drawing) {
  const Features leaders = drawing.Get(LeadersOf);
  const bool wasAway = leaders.size() == 1 && leaders.front()->Get(PointsInsteadOfValue);
  if (!drawing.Is(FrameDrawingType) || !(wasAway ? PointsPastValue(drawing) : HangsOnValue(drawing))) return;
  if (IsNextToValue(drawing) != wasAway || NeedsArrows(drawing)) return;
  if (wasAway) {
    leaders.front()->Remove();
  } else {
    Feature& leader = AddLeader(drawing, drawing.Get(DrawingPosition));
    leader.Set(PointsInsteadOfValue, true);
    MakeLink(leader, PositionLinkType, *MasterBehind(*OwnLinkToMaster(drawing)), QORAnchorDimensionLineEnd);
  }
  HoldBesideMaster(drawing);
}

}  // namespace host
