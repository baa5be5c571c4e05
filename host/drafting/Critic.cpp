#include "drafting/Critic.h"

#include <algorithm>
#include <functional>

#include "drafting/DimensionDrawingStore.h"
#include "drafting/Hook.h"
#include "drafting/InTheWay.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"

namespace host {
namespace {

constexpr double LeaderBent = 8, OffLineOfSize = 60, OverExtensionLine = 5, OverSize = 10, OverLeader = 60,
                 OverArrow = 60, ArrowAtExtensionLine = 40;
constexpr double BesideSize = 30;
constexpr double TextOnEdge = 30, TextInHole = 60, TextOnBody = 30;
constexpr double LeaderAlongEdge = 40, LeaderThroughHole = 25, LeaderOverBody = 25;

double ComplaintAbout(Contact contact) {
  switch (contact) {
    case Contact::None: return 0;
    case Contact::ExtensionAlongLine:
    case Contact::TextNearText: return 10;
    case Contact::ExtensionLine:
    case Contact::LineNearText: return 20;
    case Contact::Line: return 40;
    case Contact::LineThroughText: return 150;
    case Contact::Text: return 400;
  }
  return 0;
}

double ComplaintAboutLength(const Cover& own) {
  constexpr double Usual = 20;
  double length = 0;
  for (const Area& line : own.slimLines) length += MiddleOf(line).Length() / own.arrowEnds.size();
  return length < Usual ? (Usual - length) / 2 : length - Usual;
}

bool CrossesAny(const Area& line, const Areas& others) {
  return std::ranges::any_of(others, [&](const Area& other) { return MiddleOf(other).Crosses(MiddleOf(line)); });
}

bool RunsOverArrow(const Areas& lines, const Points2D& arrowEnds) {
  constexpr double Apart = 1.5;
  return std::ranges::any_of(lines, [&](const Area& line) {
    return std::ranges::any_of(
        arrowEnds, [&](const QORMathPoint2D& end) { return MiddleOf(line).DistanceTo(end) < Apart - Resolution; });
  });
}

// So near to its value or line, a frame would be read as about that size.
bool StandsBesideSize(const Area& text, const Cover& other) {
  constexpr double ReadTogether = 4;
  const auto isBeside = std::bind_front(&Overlap, WithMargin(text, ReadTogether));
  return other.drawing->Is(DimensionDrawingType) &&
         (isBeside(other.text) || std::ranges::any_of(other.slimLines, isBeside));
}

bool RunsAlongEdge(const Area& line, const std::vector<Segment2D>& edges) {
  return std::ranges::any_of(
      edges, [&](const Segment2D& edge) { return Overlap(line, AreaOf(edge)) && !MayCross(line, AreaOf(edge)); });
}

}  // namespace

double ComplaintsAbout(const Cover& own, const Cover& other) {
  if (LieFarApart(own.whole, other.whole)) return 0;
  const bool isFamily = &HeadOfFamily(*own.drawing) == &HeadOfFamily(*other.drawing);
  double sum = ComplaintAbout(ContactOf(own, other));
  for (const Area& line : own.slimLines) {
    if (CrossesAny(line, other.slimLines)) sum += other.drawing->Is(DimensionDrawingType) ? OverSize : OverLeader;
    if (CrossesAny(line, other.extensionLines)) sum += OverExtensionLine;
  }
  if (!isFamily && StandsBesideSize(own.text, other)) sum += BesideSize;
  if (LeadsPastArrowOf(other, own)) sum += ArrowAtExtensionLine;
  // All that hangs on one end of a size meets there.
  if (!isFamily && !other.drawing->Is(DimensionDrawingType) &&
      (RunsOverArrow(own.slimLines, other.arrowEnds) || RunsOverArrow(other.slimLines, own.arrowEnds)))
    sum += OverArrow;
  return sum;
}

Critic::Critic(const Feature& drawing, const QORMathPoint2D& arrowEnd) {
  constexpr double Sight = 90;
  const auto near = CoversIn(RoomRound(arrowEnd, arrowEnd, Sight), drawing);
  isInCrowd_ = !near;
  for (const Cover* each : near.value_or(std::vector<const Cover*>()))
    if (!IsOrHangsOn(*each->drawing, drawing)) others_.push_back(*each);
}

bool Critic::SeesTextIn(const Area& room) const {
  return std::ranges::any_of(others_, [&](const Cover& each) { return Overlap(room, each.text); });
}

double Critic::ComplaintsAbout(const Features& group) {
  const Cover first(*group.front());
  double sum = ComplaintAboutLength(first) + ComplaintsAboutPart(first);
  if (!LeadsStraight(*group.front())) sum += LeaderBent;
  if (StandsInLine(*group.front()) && !PointsAlongLine(*group.front())) sum += OffLineOfSize;
  for (const Feature* member : group) {
    const Cover own(*member);
    for (const Cover& each : others_) sum += host::ComplaintsAbout(own, each);
  }
  return sum;
}

double Critic::ComplaintsAboutPart(const Cover& own) {
  const PartInView& part = parts_.Under(own);
  const PartInView withoutBodies = part.WithoutBodies();
  double sum = 0;
  if (LiesOn(withoutBodies, own)) sum += TextOnEdge;
  if (LiesInHole(withoutBodies, own)) sum += TextInHole;
  if (RunsThroughHole(part, own)) sum += LeaderThroughHole;
  for (const Areas* bodies : {&part.bodies, &part.ownBodies})
    for (const Area& body : *bodies)
      if (Overlap(own.text, body)) sum += TextOnBody;
  const bool goesOnWithLine = StandsInLine(*own.drawing);  // of a size
  for (const Area& line : own.slimLines) {
    if (!goesOnWithLine && RunsAlongEdge(line, part.edges)) sum += LeaderAlongEdge;
    for (const Area& body : part.ownBodies) sum += LengthWithin(body, MiddleOf(line)) / 2;
    for (const Area& body : part.bodies)
      if (Overlap(AreaOf(MiddleOf(line)), body)) sum += LeaderOverBody + LengthWithin(body, MiddleOf(line));
  }
  return sum;
}

}  // namespace host
