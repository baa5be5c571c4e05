#include "drafting/RoomAtValue.h"

#include <algorithm>

#include "drafting/Clearance.h"
#include "drafting/Critic.h"
#include "drafting/Crowding.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/FrameStore.h"
#include "drafting/Hook.h"
#include "drafting/InTheWay.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/TextStore.h"
#include "model/Attempt.h"

namespace host {
namespace {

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

bool HasStrangeTextBeside(const Feature& drawing) {
  constexpr double CloseBy = 5;
  Cover room(drawing);
  room.textWithMargin = WithMargin(room.text, CloseBy);
  const auto isBeside = [&](const Cover& other) {
    return Overlap(room.textWithMargin, other.text) && &HeadOfFamily(*other.drawing) != &HeadOfFamily(drawing);
  };
  return !DrawingsNear(drawing, room, isBeside).empty();
}

bool IsReadOver(const PartInView& part, Feature& drawing) {
  return !CoversText(drawing) && !LiesInHole(part, CoverNow(drawing)) && !HasStrangeTextBeside(drawing);
}

PartInView PartUnder(const Feature& size) { return PartInView(size).WithoutOthers(); }

}  // namespace

bool HangsOnValue(const Feature& drawing) {
  const Feature* link = OwnLinkToMaster(drawing);
  return link && !drawing.Is(RoughnessDrawingType) && drawing.Items(LeadersOf).empty() &&
         MasterBehind(*link)->Is(DimensionDrawingType) && !HoldsOnLine(*link);
}

bool IsReadWithValue(Feature& drawing) { return IsReadOver(PartUnder(SizeUnder(drawing)), drawing); }

bool GoesToValue(Feature& drawing, PlaceAtValue worst) {
  const Feature& size = SizeUnder(drawing);
  const PartInView part = PartUnder(size);
  const Features group = GroupOf(drawing, &HasPlaceBesideMaster);
  const auto isGood = [&](PlaceAtValue demand) {
    if (CoversText(drawing) || RunsThrough(Cover(size), Cover(drawing))) return false;
    if (demand == PlaceAtValue::Uncovered) return true;
    return IsReadOver(part, drawing) && (demand == PlaceAtValue::Read || !LiesOn(PartInView(drawing), Cover(drawing)));
  };
  const std::vector<QORMathVector2D> ways = WaysToValue(drawing);
  for (const PlaceAtValue demand : {PlaceAtValue::OffEdges, PlaceAtValue::Read, PlaceAtValue::Uncovered})
    for (const QORMathVector2D& way : ways) {
      if (demand > worst) return false;
      MoveGroup(group, way);
      if (isGood(demand)) return true;
      MoveGroup(group, -way);
    }
  return false;
}

void LeaveLineAtValue(Feature& drawing) {
  if (!HangsOnValue(drawing) || IsPutByHand(drawing) || !RunsThrough(CoverNow(SizeUnder(drawing)), CoverNow(drawing)))
    return;
  if (GoesToValue(drawing, PlaceAtValue::Uncovered)) HoldBesideMaster(drawing);
}

void LeaveLineForValue(Feature& drawing) {
  constexpr double Bearable = 13;
  if (!drawing.Is(FrameDrawingType) || !StandsInLine(drawing) || IsPutByHand(drawing)) return;
  if (Critic(drawing, *HookOf(drawing)).ComplaintsAbout({&drawing}) < Bearable) return;
  const PlaceAtValue worst = PointsAlongLine(drawing) ? PlaceAtValue::OffEdges : PlaceAtValue::Read;
  Feature& size = *MasterBehind(*OwnLinkToMaster(drawing));
  QORAttempt attempt;
  for (Feature* leader : drawing.Get(LeadersOf)) leader->Remove();
  if (!MakeLink(drawing, PositionLinkType, size, QORAnchorDimensionValue) || !GoesToValue(drawing, worst)) return;
  HoldBesideMaster(drawing);
  ForgetDetour(drawing);
  attempt.KeepIf(S_OK);
}

}  // namespace host
