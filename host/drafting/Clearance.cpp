#include "drafting/Clearance.h"

#include <algorithm>
#include <ranges>

#include "drafting/Covering.h"
#include "drafting/Crowding.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/Hook.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/SymbolOnSurface.h"
#include "drafting/ValueOnLine.h"

namespace host {
namespace {

constexpr double Gap = 2;

struct Span {
  Span(const Area& area, const QORMathVector2D& axis) {
    for (const QORMathPoint2D& corner : area) {
      const double place = (corner - QORMathPoint2D()) * axis;
      from = std::min(from, place);
      to = std::max(to, place);
    }
  }

  double from = QORMathInfinite, to = -QORMathInfinite;
};

// How far to go in the direction until the one is past the other; 0 while they lie apart.
double WayPast(const Area& other, const Area& place, const QORMathVector2D& direction) {
  double way = QORMathInfinite;
  for (const Area* each : {&other, &place})
    for (const std::size_t corner : {1, 2}) {
      const QORMathVector2D across = ((*each)[corner] - (*each)[0]).Normalized().Turned(QORPI / 2);
      // A line and an empty text have no second side.
      const QORMathVector2D axis = across.Norm() == 0 ? direction : across * direction < 0 ? -across : across;
      const Span taken(other, axis), own(place, axis);
      if (own.to < taken.from + QORFunctionEpsg() || taken.to < own.from + QORFunctionEpsg()) return 0;
      const double share = axis * direction;
      if (share > QORFunctionEpsg()) way = std::min(way, (taken.to + Gap - own.from) / share);
    }
  return way;
}

// Lines may cross, but not run along each other, nor so nearly that they look like one.
bool MayCross(const Area& line, const Area& other) {
  constexpr double LeastSlant = 0.05;
  const QORMathVector2D across = (line[1] - line[0]).Normalized().Turned(QORPI / 2);
  return std::abs(across * (other[1] - other[0]).Normalized()) > LeastSlant;
}

// On the line of a size, the arrow of a frame or datum would mean the axis. All lines cross in the centre of a circle.
template <class Visit>
void ForEachInLine(const Cover& pointing, const Cover& other, Visit visit) {
  if (!other.drawing->Is(DimensionDrawingType)) return;
  const bool showsCircle = QORIsNoLength(other.line.Length());
  for (const Area& tip : pointing.tips)
    for (const Area& line : other.lines)
      if (!showsCircle || !MayCross(line, tip)) visit(tip, line);
}

// An extension line runs through a text, or along a leader and would be taken for that.
template <class Visit>
void ForEachOnExtension(const Cover& dimension, const Cover& other, Visit visit) {
  for (const Area& extension : dimension.extensionLines) {
    visit(Contact::ExtensionLine, extension, other.text);
    if (other.drawing->Is(DimensionDrawingType)) continue;
    for (const Area& leader : other.lines)
      if (!MayCross(extension, leader)) visit(Contact::ExtensionAlongLeader, extension, leader);
  }
}

// All that can be in the way between two drawings, with the share of each in it.
template <class Visit>
void ForEachContact(const Cover& one, const Cover& other, Visit visit) {
  visit(Contact::Text, one.text, other.text);
  for (const Area& line : one.LinesBeside(other)) {
    visit(Contact::LineNearText, line, other.text);
    for (const Area& each : other.LinesBeside(one))
      if (!MayCross(line, each)) visit(Contact::Line, line, each);
  }
  for (const Area& line : other.LinesBeside(one)) visit(Contact::LineNearText, one.text, line);
  ForEachInLine(one, other, [&](const Area& tip, const Area& line) { visit(Contact::Line, tip, line); });
  ForEachInLine(other, one, [&](const Area& tip, const Area& line) { visit(Contact::Line, line, tip); });
  ForEachOnExtension(one, other, visit);
  ForEachOnExtension(other, one,
                     [&](Contact contact, const Area& line, const Area& own) { visit(contact, own, line); });
}

// How far a dimension has to go on until no extension line crosses a dimension line: short sizes come to lie near the
// part, long ones outside them. Its own extension lines only get longer on the way.
double WayPastExtensions(const Cover& neighbour, const Cover& own, const QORMathVector2D& direction) {
  for (const Area& extension : own.extensionLines)
    for (const Area& line : neighbour.lines)
      if (WayPast(line, MiddleOf(extension), direction) > 0) return QORMathInfinite;
  double way = 0;
  for (const Area& extension : neighbour.extensionLines)
    for (const Area& line : own.lines) way = std::max(way, WayPast(MiddleOf(extension), line, direction));
  return way;
}

// There may be no place where all is clear. Extension lines may cross dimension lines then; next, run through a text,
// since they get longer as their dimension gives way, a line through a centre close by one, and any close by an edge of
// the part; then lines may run along each other, and at last through texts. Arrows are left out of all these, but for
// the question whether another spot on the geometry would be better.
enum class Demand { ArrowsClear, AllClear, ExtensionsMayCross, ExtensionsMayCover, LinesMayMeet, TextsApart };

bool IsBarredBy(Demand demand, Contact contact) {
  if (demand == Demand::TextsApart) return contact == Contact::Text;
  return demand < Demand::LinesMayMeet || contact != Contact::Line;
}

constexpr double ArrowLength = 3;

// An arrow ends where it does, even at another text or in line with a size. Only the rest of its leader can be brought
// off that.
void LeaveOutArrows(Cover& cover) {
  cover.tips.clear();
  for (const Feature* leader : AllLeadersOf(*cover.drawing))
    for (Area& line : cover.lines) {
      if (!QORIsNoLength(MiddleOf(line)[0].DistanceTo(leader->Get(LeaderPoints).front()))) continue;
      const QORMathVector2D way = line[1] - line[0], step = way.Normalized() * std::min(ArrowLength, way.Norm());
      line[0] = line[0] + step;
      line[2] = line[2] + step;
    }
}

Area ArrowOf(const Feature& leader) {
  const auto [end, next] = FirstStretchOf(leader);
  const QORMathPoint2D start = end + (next - end).Normalized() * std::min(ArrowLength, end.DistanceTo(next));
  return {end, start, end, start};
}

// How far the drawing has to go on in that direction past what is in its way now; 0 when nothing is. What hangs on it
// goes along, and so never is.
double WayPastNeighbours(const Feature& drawing, const Features& hanging, const QORMathVector2D& direction,
                         Demand demand) {
  Cover own(drawing);
  const auto neighbours = CoversNear(drawing, own);
  if (!neighbours) return QORMathInfinite;
  if (demand != Demand::ArrowsClear) LeaveOutArrows(own);
  // Those of an angle lengthen its legs, wherever it stands.
  const bool isAngle = drawing.Is(DimensionDrawingType) && MeasureOf(drawing) == Measure::Angle;
  const bool mayCover = demand >= Demand::ExtensionsMayCover;
  if (mayCover || isAngle) own.extensionLines.clear();
  if (mayCover && drawing.Is(DimensionDrawingType) && CentreOfLine(drawing)) own.lines = own.slimLines;
  double way = 0;
  for (const Cover* neighbour : *neighbours) {
    if (std::ranges::count(hanging, neighbour->drawing)) continue;
    // What the program has placed there gives way to its extension lines.
    const bool makesRoom = drawing.Is(DimensionDrawingType) && !IsPutByHand(*neighbour->drawing);
    ForEachContact(own, *neighbour, [&](Contact contact, const Area& place, const Area& other) {
      if (contact == Contact::ExtensionAlongLeader && makesRoom) return;
      if (IsBarredBy(demand, contact)) way = std::max(way, WayPast(other, place, direction));
    });
    if (demand <= Demand::AllClear && !own.extensionLines.empty() && !neighbour->extensionLines.empty())
      way = std::max(way, WayPastExtensions(*neighbour, own, direction));
  }
  return way;
}

// The value of a size on its face stands beyond that: between the edges, its line needs as much room on both sides.
Area RoomBetweenEdges(const Cover& cover, std::size_t line) {
  Area room = cover.lines[line];
  const QORMathVector2D toMiddle = MiddleOf(cover.slimLines[line])[0] - MiddleOf(room)[0];
  if (cover.liesOnFace)
    for (QORMathPoint2D& corner : room) corner = corner + toMiddle;
  return room;
}

double WayPastEdges(const Cover& cover, const PartInView& part, const QORMathVector2D& direction,
                    Demand demand = Demand::ArrowsClear) {
  double way = 0;
  const auto pass = [&](const Area& place, bool mayCross) {
    const auto [low, high] = CoveredArea(place);
    for (const auto& [from, to] : part.edges) {
      const bool isBeside = std::max(from.x, to.x) < low.x || std::min(from.x, to.x) > high.x ||
                            std::max(from.y, to.y) < low.y || std::min(from.y, to.y) > high.y;
      const Area edge{from, to, from, to};
      if (!isBeside && !(mayCross && MayCross(place, edge))) way = std::max(way, WayPast(edge, place, direction));
    }
  };
  if (part.concernsLine)
    for (std::size_t line = 0; line < cover.lines.size(); ++line)
      pass(demand >= Demand::ExtensionsMayCover ? cover.slimLines[line] : RoomBetweenEdges(cover, line), true);
  if (part.concernsText) pass(cover.text, false);
  return way;
}

double WayPastEdges(const Feature& drawing, const PartInView& part, const QORMathVector2D& direction,
                    Demand demand = Demand::ArrowsClear) {
  return part.edges.empty() ? 0 : WayPastEdges(Cover(drawing), part, direction, demand);
}

double WayOutOfHoles(const Feature& drawing, const PartInView& part, const QORMathVector2D& direction) {
  double way = 0;
  for (const Area& hole : part.holes) way = std::max(way, WayPast(hole, BoxOfDrawing(drawing), direction));
  return way;
}

bool SeemsToMeanOtherBore(const Cover& size, const PartInView& part) {
  const QORMathPoint2D value = size.text[0] + (size.text[3] - size.text[0]) * 0.5;
  return std::ranges::any_of(part.otherBores, [&](const PartInView::Bore& bore) {
    const auto runsThrough = [&](const Area& line) {
      const Area middle = MiddleOf(line);
      return Segment2D{middle[0], middle[1]}.DistanceTo(bore.centre) < bore.radius;
    };
    return (bore.looksAlike && value.DistanceTo(bore.centre) < value.DistanceTo(part.centre)) ||
           std::ranges::any_of(size.slimLines, runsThrough);
  });
}

double WayPastOwnArrows(const Feature& drawing, const QORMathVector2D& direction) {
  double way = 0;
  for (const Feature* leader : AllLeadersOf(drawing)) {
    const QORMathPoint2D end = leader->Get(LeaderPoints).front();
    way = std::max(way, WayPast({end, end, end, end}, BoxOfDrawing(drawing), direction));
  }
  return way;
}

// What goes along with the drawing stays in the way of its lines, however far they go; but the line of a circle's size
// turns as that goes on.
double WayPastOwnLines(const Features& group) {
  const bool turns = ShowsCircle(*group.front());
  if (group.size() == 1 || (group.front()->Is(DimensionDrawingType) && !turns)) return 0;
  std::vector<Cover> covers;
  for (const Feature* member : group) covers.emplace_back(*member);
  const auto isCrossed = [&](const Cover& one) {
    return std::ranges::any_of(covers, [&](const Cover& other) {
      return RunsThrough(one, other) || (&one != &other && Overlap(one.text, other.text));
    });
  };
  return !std::ranges::any_of(covers, isCrossed) ? 0 : turns ? Gap : QORMathInfinite;
}

bool ClearsBy(const Features& group, const Way& way, double furthest, Demand demand, const PartInView& part = {},
              bool leavesHoles = false) {
  const Features hanging = WithHanging(*group.front());
  // What stands beside it may swing clear while the first one goes on.
  const auto wayPastNext = [&] {
    if (const double further = demand < Demand::TextsApart ? WayPastOwnLines(group) : 0) return further;
    if (const double further = WayPastOwnArrows(*group.front(), way.direction)) return further;
    for (const Feature* member : group)
      if (const double further = WayPastNeighbours(*member, hanging, way.direction, demand)) return further;
    if (const double further = WayPastEdges(*group.front(), part, way.direction, demand)) return further;
    if (!part.otherBores.empty() && SeemsToMeanOtherBore(Cover(*group.front()), part)) return Gap;
    return leavesHoles ? WayOutOfHoles(*group.front(), part, way.direction) : 0;
  };
  const QORMathPoint2D position = group.front()->Get(DrawingPosition);
  const auto go = [&](const QORMathVector2D& step) {
    MoveGroup(group, step);
    // The line of a circle's size turns with the value, and may end in that now.
    if (ShowsCircle(*group.front())) MoveGroup(group, WayOffEnds(*group.front()));
  };
  double gone = 0;
  go(way.start);
  while (const double further = wayPastNext()) {
    const double step = std::min(further, way.room - gone);
    if (gone + step > furthest || step < QORFunctionEpsg()) {
      MoveGroup(group, position - group.front()->Get(DrawingPosition));
      return false;
    }
    go(way.direction * step);
    gone += step;
  }
  return true;
}

// Unless that takes more than a small step.
void LeaveHole(const Features& group, const Way& way, Demand demand, const PartInView& part) {
  constexpr double SmallStep = 10;
  ClearsBy(group, {.direction = way.direction, .room = way.room}, SmallStep, demand, part, true);
}

// A text, frame or symbol goes rather a little further than to lie over an edge. In a strange hole, or over its rim, it
// would be read as about that: nearly as bad as over another text.
bool ClearsOffPart(const Features& group, std::vector<Way> ways, double furthest = Nearby) {
  const Feature& drawing = *group.front();
  const PartInView part(drawing);
  std::ranges::copy(WaysFromStraightOff(drawing), std::back_inserter(ways));
  if (ClearsNearby(group, ways, part)) return true;
  if (part.holes.empty()) return false;
  PartInView withoutEdges = part;
  withoutEdges.edges.clear();
  const auto leadsAside = [&](Demand demand, double reach) {
    return std::ranges::any_of(ways,
                               [&](const Way& way) { return ClearsBy(group, way, reach, demand, withoutEdges, true); });
  };
  // Rather than far off, a long text goes to the left from where it ends at its arrow.
  return leadsAside(Demand::AllClear, Nearby) ||
         ClearsNearby(group, WaysFromStraightOff(drawing, -DirectionOfDrawing(drawing)), part) ||
         leadsAside(Demand::AllClear, furthest) || leadsAside(Demand::LinesMayMeet, Nearby);
}

// What the program has placed on geometry, and what finds no place of its own after the drawing.
bool CanGiveWayTo(Feature& drawing, Feature& other) {
  const bool isPlacedOnGeometry = StandsOnSurface(other) || !other.Items(LeadersOf).empty();
  return isPlacedOnGeometry && !OwnLinkToMaster(other) && !IsPutByHand(other) && !HasItsTurnAfter(other, drawing);
}

// Where many lie on each other, a few that go leave no room either.
template <class Test>
Features OthersToMove(Feature& drawing, Test isInTheWay) {
  const Features family = FamilyOf(drawing);
  Features others = DrawingsNear(drawing, Cover(drawing), [&](const Cover& each) {
    return isInTheWay(each) && !std::ranges::count(family, each.drawing);
  });
  constexpr std::size_t MostAsked = 8;
  if (others.size() > MostAsked) return {};
  std::erase_if(others, [&](Feature* other) { return !CanGiveWayTo(drawing, *other); });
  return others;
}

template <class Test>
void MoveOthers(Feature& drawing, Test isInTheWay) {
  for (Feature* other : OthersToMove(drawing, isInTheWay)) GoElsewhere(*other);
}

bool LiesOnArrowOf(const Feature& drawing, const Cover& other) {
  return std::ranges::any_of(AllLeadersOf(drawing),
                             [&](const Feature* leader) { return Overlap(ArrowOf(*leader), other.text); });
}

// No step leads out of a crowd, whatever is demanded: only ways that begin elsewhere are left.
std::vector<Way> WaysOpenTo(const Feature& drawing, std::vector<Way> ways) {
  if (!CoversNear(drawing, Cover(drawing))) std::erase_if(ways, [](const Way& way) { return way.start.Norm() == 0; });
  return ways;
}

bool LiesToTheLeft(const Feature& drawing, const QORMathVector2D& outward) {
  return !IsCentred(drawing) && outward * DirectionOfDrawing(drawing) < -QORFunctionEpsg();
}

}  // namespace

bool ClearsNearby(const Features& group, const std::vector<Way>& ways, const PartInView& part) {
  return std::ranges::any_of(
      ways, [&](const Way& way) { return ClearsBy(group, way, Nearby, Demand::AllClear, part, true); });
}

void GoElsewhere(Feature& drawing) {
  if (StandsOnSurface(drawing)) return void(StepAsideOnLink(drawing));
  const Features group = GroupOf(drawing, &HasPlaceBesideMaster);
  const QORMathPoint2D position = drawing.Get(DrawingPosition);
  const std::vector<Way> ways = WaysOnLink(drawing);
  if (!ClearsOffPart(group, ways) && !ClearsNearby(group, ways)) return;
  NoteDetour(drawing, drawing.Get(DrawingPosition) - position);
}

void MoveGroup(const Features& group, const QORMathVector2D& step) {
  MoveDrawing(*group.front(), step);
  for (Feature* slave : group | std::views::drop(1)) FollowLinks(*slave);
}

QORMathPoint2D StandingPointOf(const Feature& drawing, const QORMathVector2D& outward) {
  return LiesToTheLeft(drawing, outward) ? BoxOfDrawing(drawing)[1] : drawing.Get(DrawingPosition);
}

bool LiesBehind(const Feature& drawing, const QORMathPoint2D& point, const QORMathVector2D& outward) {
  return (StandingPointOf(drawing, outward) - point) * outward < -QORFunctionEpsg() &&
         (StandingPointOf(drawing, -outward) - point) * outward < QORFunctionEpsg();
}

void StandAt(Feature& drawing, const QORMathPoint2D& point, const QORMathVector2D& outward) {
  MoveDrawing(drawing, point - StandingPointOf(drawing, outward));
}

Standoff::Standoff(const Feature& drawing, const QORMathPoint2D& point, const QORMathVector2D& outward)
    : outward_(outward),
      side_(LiesBehind(drawing, point, outward) ? -1 : 1),
      offset_(StandingPointOf(drawing, outward * side_) - point) {}

QORMathPoint2D Standoff::PositionAt(const Feature& drawing, const QORMathPoint2D& point,
                                    const QORMathVector2D& outward) const {
  const QORMathVector2D toStand = StandingPointOf(drawing, outward * side_) - drawing.Get(DrawingPosition);
  return point + TurnedOver(offset_, outward_, outward) - toStand;
}

QORMathVector2D StepAside(Feature& drawing, const std::vector<Way>& ways, double furthest, const PartInView& part) {
  const QORMathPoint2D position = drawing.Get(DrawingPosition);
  const Features group = GroupOf(drawing, &HasPlaceBesideMaster);
  const std::vector<Way> openWays = WaysOpenTo(drawing, ways);
  const bool hasExtensions =
      std::ranges::any_of(group, [](const Feature* each) { return each->Is(DimensionDrawingType); });
  // A crossed line is a smaller evil than a place far off. Beside an arrow, lines that meet are so too.
  const double notFar = hasExtensions ? furthest : std::min(2 * Nearby, furthest);
  const std::pair<Demand, double> attempts[] = {
      {Demand::AllClear, Nearby},           {Demand::ExtensionsMayCross, Nearby},
      {Demand::AllClear, notFar},           {Demand::ExtensionsMayCross, furthest},
      {Demand::ExtensionsMayCover, Nearby}, {Demand::ExtensionsMayCover, furthest},
      {Demand::LinesMayMeet, Nearby},       {Demand::AllClear, furthest},
      {Demand::LinesMayMeet, furthest},     {Demand::TextsApart, Nearby},
      {Demand::TextsApart, FarOff}};
  const auto leadsAside = [&](const std::pair<Demand, double>& attempt) {
    const auto [demand, reach] = attempt;
    if (!hasExtensions && demand > Demand::AllClear && demand < Demand::LinesMayMeet) return false;
    return std::ranges::any_of(openWays, [&, demand = demand, reach = reach](const Way& way) {
      if (!ClearsBy(group, way, reach, demand, part)) return false;
      if (!part.holes.empty()) LeaveHole(group, way, demand, part);
      return true;
    });
  };
  MoveOthers(drawing, [&](const Cover& other) { return LiesOnArrowOf(drawing, other); });
  if (!drawing.Is(DimensionDrawingType) && ClearsOffPart(group, openWays, notFar))
    return drawing.Get(DrawingPosition) - position;
  const auto found = std::ranges::find_if(attempts, leadsAside);
  const bool isInTheWay = found == std::end(attempts) || found->first == Demand::TextsApart;
  if (isInTheWay && !StandsOnSurface(drawing)) MoveOthersAside(drawing);
  return drawing.Get(DrawingPosition) - position;
}

bool StepOffLines(Feature& drawing, const std::vector<Way>& ways, const PartInView& part) {
  const Features group = GroupOf(drawing, &HasPlaceBesideMaster);
  const auto leadsOff = [&](const PartInView& edges) {
    for (const Demand demand : {Demand::ExtensionsMayCross, Demand::ExtensionsMayCover, Demand::LinesMayMeet})
      if (std::ranges::any_of(ways, [&](const Way& way) { return ClearsBy(group, way, Nearby, demand, edges); }))
        return true;
    return false;
  };
  PartInView withoutEdges = part;
  withoutEdges.edges.clear();
  return leadsOff(part) || leadsOff(withoutEdges);
}

void MoveOthersAside(Feature& drawing) {
  const Cover own(drawing);
  MoveOthers(drawing, [&](const Cover& other) { return ContactOf(own, other) >= Contact::Line; });
}

Features ThatCanGiveWayTo(Feature& drawing, const QORMathPoint2D& point, double distance) {
  Cover round(drawing);
  round.text = RoomRound(point, point, distance);
  Features others = DrawingsNear(drawing, round, [](const Cover&) { return true; });
  std::erase_if(others, [&](Feature* other) { return !CanGiveWayTo(drawing, *other); });
  return others;
}

Features OnExtensionLinesOf(Feature& dimension) {
  const Cover own(dimension);
  return OthersToMove(dimension, [&](const Cover& other) {
    bool isOnLine = false;
    ForEachOnExtension(own, other,
                       [&](Contact, const Area& line, const Area& place) { isOnLine |= Overlap(line, place); });
    return isOnLine;
  });
}

bool Overlap(const DrawingBox& one, const DrawingBox& other) { return WayPast(one, other, {1, 0}) > 0; }

bool IsClear(Feature& drawing, const PartInView& part) {
  return WayPastNeighbours(drawing, WithHanging(drawing), {1, 0}, Demand::ArrowsClear) == 0 &&
         !LiesOn(part, Cover(drawing));
}

bool LiesOn(const PartInView& part, const Cover& place) {
  return WayPastEdges(place, part, {1, 0}) > 0 || SeemsToMeanOtherBore(place, part) ||
         std::ranges::any_of(part.holes, [&](const Area& hole) { return Overlap(hole, place.text); });
}

Contact ContactOf(const Cover& one, const Cover& other) {
  Contact worst = Contact::None;
  ForEachContact(one, other, [&](Contact contact, const Area& place, const Area& otherPlace) {
    if (contact > worst && Overlap(place, otherPlace)) worst = contact;
  });
  const bool runsThrough = worst == Contact::LineNearText && (RunsThrough(one, other) || RunsThrough(other, one));
  return runsThrough ? Contact::LineThroughText : worst;
}

bool RunsThrough(const Cover& one, const Cover& other) {
  return one.drawing != other.drawing &&
         std::ranges::any_of(one.slimLines, [&](const Area& line) { return Overlap(MiddleOf(line), other.text); });
}

Disturbance DisturbanceOf(const Features& group, const PartInView& part, const Features& leftOut) {
  const Feature& drawing = *group.front();
  Features others = WithHanging(*group.front());
  std::ranges::copy(leftOut, std::back_inserter(others));
  Disturbance worst;
  if (WayPastOwnLines(group) > 0) worst.contact = Contact::LineThroughText;
  for (const Feature* member : group) {
    const Cover own(*member);
    const auto neighbours = CoversNear(*member, own);
    if (!neighbours) return {.contact = Contact::Text};
    Cover slim = own;
    if (ShowsCircle(*member)) slim.lines = own.slimLines;
    for (const Cover* each : *neighbours) {
      if (std::ranges::count(others, each->drawing) || ContactOf(own, *each) == Contact::None) continue;
      worst.isCloseBy = true;
      worst.contact = std::max(worst.contact, ContactOf(slim, *each));
    }
  }
  worst.seemsToMeanOther = !part.otherBores.empty() && SeemsToMeanOtherBore(Cover(drawing), part);
  worst.isInHole = WayOutOfHoles(drawing, part, {1, 0}) > 0;
  worst.isOnEdge = WayPastEdges(drawing, part, {1, 0}) > 0;
  return worst;
}

bool HasArrowInText(const Feature& drawing) {
  const auto neighbours = CoversNear(drawing, Cover(drawing));
  return neighbours &&
         std::ranges::any_of(*neighbours, [&](const Cover* each) { return LiesOnArrowOf(drawing, *each); });
}

bool HasArrowInSymbol(const Feature& drawing) {
  const auto isSymbolThere = [&](const Cover& each) {
    return StandsOnSurface(*each.drawing) && LiesOnArrowOf(drawing, each);
  };
  return !DrawingsNear(drawing, Cover(drawing), isSymbolThere).empty();
}

bool CoversText(Feature& drawing) {
  return WayPastNeighbours(drawing, WithHanging(drawing), {1, 0}, Demand::TextsApart) > 0 ||
         WayPastNeighbours(drawing, FamilyOf(drawing), {1, 0}, Demand::LinesMayMeet) > 0;
}

std::vector<Way> WaysBeside(const QORMathVector2D& outward) {
  const QORMathVector2D along = outward.Normalized().Turned(-QORPI / 2);
  const bool isLevel = std::abs(along.x) >= std::abs(along.y);
  const QORMathVector2D ahead = (isLevel ? along.x < 0 : along.y > 0) ? -along : along;
  return {{ahead}, {outward.Normalized()}, {-ahead}};
}

}  // namespace host
