#include "drafting/Clearance.h"

#include <algorithm>
#include <map>
#include <ranges>

#include "drafting/BetterPlace.h"
#include "drafting/Covering.h"
#include "drafting/Crowding.h"
#include "drafting/Detour.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/Hook.h"
#include "drafting/InTheWay.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/SymbolOnSurface.h"
#include "drafting/ValueOnLine.h"

namespace host {
namespace {

void MoveAlone(Feature& drawing, const QORMathVector2D& step) {
  MoveDrawing(drawing, step);
  // The arrow of what stands in line ends at the nearer end of that.
  if (StandsInLine(drawing)) FollowLinks(drawing);
}

void Go(Feature& drawing, const QORMathVector2D& step) {
  MoveAlone(drawing, step);
  // The line of a circle's size turns with the value, and may end in that now.
  if (ShowsCircle(drawing)) MoveAlone(drawing, WayOffEnds(drawing));
}

void GoBackTo(const QORMathPoint2D& position, Feature& drawing) {
  MoveAlone(drawing, position - drawing.Get(DrawingPosition));
}

void LetRestFollow(const Features& group) {
  for (Feature* slave : group | std::views::drop(1)) FollowLinks(*slave);
}

bool IsInCrowd(const Feature& drawing) { return !CoversNear(drawing, CoverNow(drawing)); }

// Of a group that lies in one.
bool BeginsInCrowd(const Way& way, const Features& group) {
  if (way.start.Norm() == 0) return true;
  const QORMathPoint2D position = group.front()->Get(DrawingPosition);
  Go(*group.front(), way.start);
  const bool isInCrowd = IsInCrowd(*group.front());
  GoBackTo(position, *group.front());
  return isInCrowd;
}

// No step leads out of a crowd, whatever is demanded: only ways that begin elsewhere are left.
std::vector<Way> WaysOpenTo(const Features& group, std::vector<Way> ways) {
  if (IsInCrowd(*group.front())) std::erase_if(ways, [&](const Way& way) { return BeginsInCrowd(way, group); });
  return ways;
}

// So far along the way something is in it already: when it may lead further off, nobody looks there again.
bool ClearsBeyond(double& known, const Features& group, const Way& way, double furthest, Demand demand,
                  const PartInView& part, bool leavesHoles) {
  if (known > furthest) return false;
  Feature& drawing = *group.front();
  const QORMathPoint2D position = drawing.Get(DrawingPosition);
  double gone = known;
  Go(drawing, way.start);
  if (gone > 0) Go(drawing, way.direction * gone);
  bool hasRestFollowed = false;
  const auto wayPastNext = [&] {
    if (const double ofFirst = WayPastNext(drawing, way.direction, demand)) return ofFirst;
    LetRestFollow(group);
    hasRestFollowed = true;
    return WayPastNext(group, way.direction, demand, part, leavesHoles);
  };
  while (const double further = wayPastNext()) {
    const double step = std::min(further, way.room - gone);
    if (gone + step > furthest || step < QORFunctionEpsg()) {
      known = step < QORFunctionEpsg() ? QORMathInfinite : gone + step;
      GoBackTo(position, drawing);
      if (hasRestFollowed) LetRestFollow(group);
      return false;
    }
    Go(drawing, way.direction * step);
    gone += step;
  }
  return true;
}

bool ClearsBy(const Features& group, const Way& way, double furthest, Demand demand, const PartInView& part = {},
              bool leavesHoles = false) {
  double known = 0;
  return ClearsBeyond(known, group, way, furthest, demand, part, leavesHoles);
}

bool HasRoomForText(const Features& group, const std::vector<Way>& ways, double furthest, const PartInView& part) {
  const QORMathPoint2D position = group.front()->Get(DrawingPosition);
  const auto leadsThere = [&](const Way& way) { return ClearsBy(group, way, furthest, Demand::TextsApart, part); };
  const bool hasRoom = std::ranges::any_of(ways, leadsThere);
  MoveGroup(group, position - group.front()->Get(DrawingPosition));
  return hasRoom;
}

// Unless that takes more than a small step.
void LeaveHole(const Features& group, const Way& way, Demand demand, const PartInView& part) {
  constexpr double SmallStep = 10;
  ClearsBy(group, {.direction = way.direction, .room = way.room}, SmallStep, demand, part, true);
}

bool ClearsWithin(double furthest, const Features& group, const std::vector<Way>& ways, const PartInView& part) {
  return std::ranges::any_of(
      ways, [&](const Way& way) { return ClearsBy(group, way, furthest, Demand::AllClear, part, true); });
}

// Its leader may come from any side, but not along an edge.
bool ClearsAllRound(const Features& group, PartInView part) {
  const Feature& drawing = *group.front();
  std::vector<Way> ways = WaysAllRound(drawing);
  // Close by another text it would be read with that. Where many lie, few ways are left.
  const Area text = BoxOfDrawing(drawing);
  const Segment2D middle = MiddleOf(text);
  const double margin = text[0].DistanceTo(text[2]) / 2 + Gap;
  std::erase_if(ways, [&](const Way& way) {
    const Area room = RoomRound(middle.from + way.start, middle.to + way.start, margin);
    return HasTextIn(*drawing.Father(), room, &drawing);
  });
  part.concernsLine = true;
  return ClearsNearby(group, ways, part);
}

// A text, frame or symbol goes rather a little further than to lie over an edge. In a strange hole, or over its rim, it
// would be read as about that.
bool ClearsTextOffPart(const Features& group, const std::vector<Way>& ways, double furthest, const PartInView& part) {
  const bool leavesLine = StandsInLine(*group.front());  // all round its hook
  return ClearsNearby(group, ways, part) || (!leavesLine && ClearsAllRound(group, part)) ||
         ClearsWithin(furthest, group, ways, part) || (leavesLine && ClearsAllRound(group, part)) ||
         ClearsNearby(group, ways, part.WithoutEdges());
}

// Who finds a leader in a strange hole takes that for the one meant. But no text goes far off for it.
void LeadClearOfHoles(const Features& group, std::vector<Way> ways, const PartInView& part) {
  if (!RunsThroughHole(part, Cover(*group.front()))) return;
  std::erase_if(ways, [](const Way& way) { return way.start.Norm() > 0; });
  for (const PartInView& each : {part, part.WithoutEdges()})
    for (const double furthest : {5, 10, 15})
      if (ClearsWithin(furthest, group, ways, each)) return;
}

// Where there is no room further out, there may be some nearer to the size.
Way WayFromEndOfLine(const Feature& drawing, const QORMathVector2D& outward) {
  constexpr double Closest = 6;
  const double distance = (drawing.Get(DrawingPosition) - *HookOf(drawing)) * outward;
  return {.direction = outward, .start = outward * (Closest - distance)};
}

// Off the line of its size, an arrow would seem to mean the surface. So it goes rather to the other end of that.
bool ClearsInLine(const Features& group, const PartInView& part) {
  const Feature& drawing = *group.front();
  if (!StandsInLine(drawing)) return false;
  std::vector<Way> ways;
  if (PointsAlongLine(drawing)) {
    ways = WaysThatStayInLine(drawing);
    ways.push_back(WayFromEndOfLine(drawing, ways.back().direction));
  }
  ways.push_back(WayFromOtherEnd(drawing));
  return ClearsNearby(group, ways, part);
}

bool ClearsOffPart(const Features& group, std::vector<Way> ways, double furthest = Nearby) {
  const Feature& drawing = *group.front();
  std::ranges::copy(WaysFromStraightOff(drawing), std::back_inserter(ways));
  ways = WaysOpenTo(group, std::move(ways));
  const std::vector<Way> squareOff = WaysOpenTo(group, WaysSquareOff(drawing));
  if (ways.empty() && squareOff.empty()) return false;
  const PartInView part(drawing);
  if (ClearsInLine(group, part) || ClearsNearby(group, squareOff, part.WithoutOthers())) return true;
  // Rather on a strange body than in a hole or over an edge of that.
  const PartInView underText = part.WithoutOthers();
  if (!ClearsTextOffPart(group, ways, furthest, underText) &&
      (underText.bodies.empty() || !ClearsTextOffPart(group, ways, furthest, underText.WithoutBodies())))
    return false;
  LeadClearOfHoles(group, ways, part);
  return true;
}

// What the program has placed on geometry, and what finds no place of its own after the drawing.
bool CanGiveWayTo(Feature& drawing, Feature& other) {
  const bool isPlacedOnGeometry = StandsOnSurface(other) || !other.Items(LeadersOf).empty();
  return isPlacedOnGeometry && !OwnLinkToMaster(other) && !IsPutByHand(other) && !HasItsTurnAfter(other, drawing);
}

template <class Test>
Features OthersToMove(Feature& drawing, Test isInTheWay) {
  const Feature& head = HeadOfFamily(drawing);
  Features others = DrawingsNear(drawing, CoverNow(drawing), [&](const Cover& each) {
    return isInTheWay(each) && !IsOrHangsOn(*each.drawing, head);
  });
  if (others.size() > MostAsked) return {};
  std::erase_if(others, [&](Feature* other) { return !CanGiveWayTo(drawing, *other); });
  return others;
}

template <class Test>
void MoveOthers(Feature& drawing, Test isInTheWay) {
  for (Feature* other : OthersToMove(drawing, isInTheWay)) GoElsewhere(*other);
}

}  // namespace

bool ClearsNearby(const Features& group, const std::vector<Way>& ways, const PartInView& part) {
  return ClearsWithin(Nearby, group, ways, part);
}

void GoElsewhere(Feature& drawing) {
  if (StandsOnSurface(drawing)) return GiveWayOnLink(drawing);
  const Features group = GroupOf(drawing, &HasPlaceBesideMaster);
  const TextsStay textsStay(group);
  const QORMathPoint2D position = drawing.Get(DrawingPosition);
  const std::vector<Way> ways = WaysOnLink(drawing);
  if (!ClearsOffPart(group, ways) && !ClearsNearby(group, ways)) return;
  FindBetterPlace(drawing, true);
  NoteDetour(drawing, drawing.Get(DrawingPosition) - position);
}

void MoveGroup(const Features& group, const QORMathVector2D& step) {
  MoveAlone(*group.front(), step);
  LetRestFollow(group);
}

QORMathVector2D StepAside(Feature& drawing, const std::vector<Way>& ways, double furthest, const PartInView& part) {
  const QORMathPoint2D position = drawing.Get(DrawingPosition);
  const Features group = GroupOf(drawing, &HasPlaceBesideMaster);
  const TextsStay textsStay(group);
  const std::vector<Way> openWays = WaysOpenTo(group, ways);
  const bool hasExtensions =
      std::ranges::any_of(group, [](const Feature* each) { return each->Is(DimensionDrawingType); });
  // A crossed line is a smaller evil than a place far off. Beside an arrow, lines that meet are so too.
  const double notFar = hasExtensions ? furthest : std::min(2 * Nearby, furthest);
  const double furthestForText = std::max(furthest, FarOff);
  const std::pair<Demand, double> attempts[] = {
      {Demand::AllClear, Nearby},           {Demand::ExtensionsMayCross, Nearby},
      {Demand::AllClear, notFar},           {Demand::ExtensionsMayCross, furthest},
      {Demand::ExtensionsMayCover, Nearby}, {Demand::ExtensionsMayCover, furthest},
      {Demand::LinesMayMeet, Nearby},       {Demand::AllClear, furthest},
      {Demand::LinesMayMeet, furthest},     {Demand::TextsApart, Nearby},
      {Demand::TextsApart, furthestForText}};
  // Where not even the texts find room, no stricter demand is met.
  std::optional<bool> hasRoomForText;
  std::map<std::pair<Demand, const Way*>, double> known;
  const auto leadsAside = [&](const std::pair<Demand, double>& attempt) {
    const auto [demand, reach] = attempt;
    if (reach > Nearby && !hasRoomForText) hasRoomForText = HasRoomForText(group, openWays, furthestForText, part);
    if (hasRoomForText == false) return false;
    if (!hasExtensions && demand > Demand::AllClear && demand < Demand::LinesMayMeet) return false;
    const auto leadsWithin = [&, demand = demand](double distance) {
      return std::ranges::any_of(openWays, [&](const Way& way) {
        if (!ClearsBeyond(known[{demand, &way}], group, way, distance, demand, part, false)) return false;
        if (!part.holes.empty()) LeaveHole(group, way, demand, part);
        return true;
      });
    };
    return leadsWithin(std::min(reach, FarOff)) || (reach > FarOff && leadsWithin(reach));
  };
  MoveOthers(drawing, [arrows = ArrowsOf(drawing)](const Cover& other) { return HasTextOn(arrows, other); });
  if (!drawing.Is(DimensionDrawingType) && ClearsOffPart(group, openWays, notFar))
    return drawing.Get(DrawingPosition) - position;
  if (part.HasOthers() && ClearsNearby(group, openWays, part)) return drawing.Get(DrawingPosition) - position;
  const auto found = std::ranges::find_if(attempts, leadsAside);
  // Rather there than on a text.
  if (found == std::end(attempts) && part.HasOthers()) return StepAside(drawing, ways, furthest, part.WithoutOthers());
  const bool isInTheWay = found == std::end(attempts) || found->first == Demand::TextsApart;
  if (isInTheWay && !StandsOnSurface(drawing)) MoveOthersAside(drawing);
  return drawing.Get(DrawingPosition) - position;
}

bool StepOffLines(Feature& drawing, const std::vector<Way>& ways, const PartInView& part, OnPart onPart) {
  const Features group = GroupOf(drawing, &HasPlaceBesideMaster);
  const TextsStay textsStay(group);
  const auto leadsOff = [&](const PartInView& edges) {
    for (const Demand demand : {Demand::ExtensionsMayCross, Demand::ExtensionsMayCover, Demand::LinesMayMeet})
      if (std::ranges::any_of(ways, [&](const Way& way) { return ClearsBy(group, way, Nearby, demand, edges, true); }))
        return true;
    return false;
  };
  if (leadsOff(part)) return true;
  if (onPart == OnPart::Never) return false;
  PartInView others = part.WithoutEdges();
  if (leadsOff(others)) return true;
  others.holes.clear();
  return leadsOff(others);
}

void MoveOthersAside(Feature& drawing) {
  const Cover own(drawing);
  MoveOthers(drawing, [&](const Cover& other) { return ContactOf(own, other) >= Contact::Line; });
}

Features ThatCanGiveWayTo(Feature& drawing, const QORMathPoint2D& point, double distance) {
  Features others;
  for (const Cover* each : CoversIn(RoomRound(point, point, distance), drawing).value_or(std::vector<const Cover*>()))
    others.push_back(const_cast<Feature*>(each->drawing));
  std::erase_if(others, [&](Feature* other) { return !CanGiveWayTo(drawing, *other); });
  return others;
}

Features OnExtensionLinesOf(Feature& dimension) {
  const Cover own(dimension);
  return OthersToMove(dimension, [&](const Cover& other) { return LiesOnExtensionLineOf(own, other); });
}

std::vector<Way> WaysBeside(const QORMathVector2D& outward) {
  const QORMathVector2D along = outward.Normalized().Turned(-QORPI / 2);
  const bool isLevel = std::abs(along.x) >= std::abs(along.y);
  const QORMathVector2D ahead = (isLevel ? along.x < 0 : along.y > 0) ? -along : along;
  return {{ahead}, {outward.Normalized()}, {-ahead}};
}

std::vector<Way> WaysFurtherOff(const QORMathVector2D& outward) {
  std::vector<Way> ways = WaysBeside(outward);
  std::swap(ways[0], ways[1]);
  return ways;
}

}  // namespace host
