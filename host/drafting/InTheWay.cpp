#include "drafting/InTheWay.h"

#include <algorithm>
#include <functional>
#include <ranges>

#include "drafting/Covering.h"
#include "drafting/Crowding.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionFooting.h"
#include "drafting/FrameStore.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/SymbolOnSurface.h"
#include "drafting/TextStore.h"
#include "geometry/Extent.h"

namespace host {
namespace {

// On the line of a size, an arrow would mean the axis. Across that, only its end counts. All lines cross in the centre
// of a circle.
template <class Visit>
void ForEachInLine(const Cover& pointing, const Cover& other, Visit visit) {
  if (!other.drawing->Is(DimensionDrawingType)) return;
  const bool showsCircle = QORIsNoLength(other.line.Length());
  for (const Area& tip : pointing.tips) {
    const Area end = AreaOf(tip[0] + (tip[3] - tip[0]) * 0.5);
    for (const Area& line : other.slimLines) {
      const bool runsAcross = MayCross(line, tip);
      const bool endsInCentre = showsCircle && other.line.from.DistanceTo(end[0]) < ClearOfSize;
      if (!endsInCentre || !runsAcross) visit(runsAcross ? end : tip, line);
    }
  }
}

// A leader over the end of another arrow would seem to be what that points at, even close by its own arrow: the slim
// lines are never without that.
template <class Visit>
void ForEachOnLeader(const Cover& pointing, const Cover& other, Visit visit) {
  if (other.drawing->Is(DimensionDrawingType)) return;
  for (const QORMathPoint2D& end : pointing.arrowEnds)
    for (const Area& leader : other.slimLines) visit(AreaOf(end), leader);
}

// An extension line runs through a text, or along a leader or a line on a face and would be taken for that.
template <class Visit>
void ForEachOnExtension(const Cover& dimension, const Cover& other, Visit visit) {
  for (const Area& extension : dimension.extensionLines) {
    visit(Contact::ExtensionLine, extension, other.text);
    for (const Area& line : other.drawing->Is(DimensionDrawingType) ? other.lineWithEnds : other.lines)
      if (!MayCross(extension, line)) visit(Contact::ExtensionAlongLine, extension, line);
  }
}

// An arrow that stays there would seem to be about the axis of what the line leads to. One that goes on from the
// outline under the arrow means the same.
template <class Visit>
void ForEachClickedOnExtension(const Cover& dimension, const Cover& other, Visit visit) {
  for (const Area& extension : dimension.extensionLines)
    for (const auto& [room, outline] : other.clickedTips)
      if (!RunsAlong(extension, outline)) visit(Contact::ExtensionLine, extension, room);
}

// What hangs together is read so, too.
bool MayNotTouch(const Cover& one, const Cover& other) {
  return !LieFarApart(one.textWithMargin, other.textWithMargin) &&
         &HeadOfFamily(*one.drawing) != &HeadOfFamily(*other.drawing);
}

// So near to its value or line, a frame or datum would seem to be about what the size measures.
template <class Visit>
void ForEachReadWithSize(const Cover& frame, const Cover& size, Visit visit) {
  if (!size.drawing->Is(DimensionDrawingType) || LieFarApart(frame.roomAmongSizes, size.whole)) return;
  if (&HeadOfFamily(*frame.drawing) == &HeadOfFamily(*size.drawing)) return;
  if (frame.drawing->Is(FrameDrawingType)) visit(frame.roomAmongSizes, size.text);
  for (const Area& line : size.slimLines) visit(frame.roomAmongSizes, line);
}

// Values stand on their lines: what goes on from the line of another size, close below one, would seem to be that.
template <class Visit>
void ForEachUnderValue(const Cover& pointing, const Cover& size, Visit visit) {
  if (!size.drawing->Is(DimensionDrawingType) || !StandsInLine(*pointing.drawing)) return;
  if (&HeadOfFamily(*pointing.drawing) == &HeadOfFamily(*size.drawing)) return;
  const QORMathVector2D down = (size.text[0] - size.text[2]).Normalized() * MarginOfText;
  const Area under{size.text[0] + down, size.text[1] + down, size.text[0], size.text[1]};
  for (const Area& leader : pointing.slimLines)
    if (!MayCross(leader, under)) visit(leader, under);
}

// All that can be in the way between two drawings, with the share of each in it.
template <class Visit>
void ForEachContact(const Cover& one, const Cover& other, Visit visit) {
  visit(Contact::Text, one.text, other.text);
  if (MayNotTouch(one, other)) {
    visit(Contact::TextNearText, one.textWithMargin, other.text);
    if (other.hangsOnValue) visit(Contact::TextNearText, one.text, other.textWithMargin);
  }
  // It is the value that makes room.
  ForEachUnderValue(other, one,
                    [&](const Area& line, const Area& under) { visit(Contact::LineNearText, under, line); });
  for (const Area& line : one.LinesBeside(other)) {
    visit(Contact::LineNearText, line, other.text);
    for (const Area& each : other.LinesBeside(one))
      if (!MayCross(line, each)) visit(Contact::Line, line, each);
  }
  for (const Area& line : other.LinesBeside(one)) visit(Contact::LineNearText, one.text, line);
  ForEachInLine(one, other, [&](const Area& tip, const Area& line) { visit(Contact::Line, tip, line); });
  ForEachInLine(other, one, [&](const Area& tip, const Area& line) { visit(Contact::Line, line, tip); });
  ForEachOnLeader(one, other, [&](const Area& end, const Area& leader) { visit(Contact::Line, end, leader); });
  ForEachOnLeader(other, one, [&](const Area& end, const Area& leader) { visit(Contact::Line, leader, end); });
  const auto visitTurned = [&](Contact contact, const Area& line, const Area& own) { visit(contact, own, line); };
  ForEachReadWithSize(one, other,
                      [&](const Area& text, const Area& size) { visit(Contact::ReadWithSize, text, size); });
  ForEachReadWithSize(other, one,
                      [&](const Area& text, const Area& size) { visit(Contact::ReadWithSize, size, text); });
  ForEachOnExtension(one, other, visit);
  ForEachOnExtension(other, one, visitTurned);
  ForEachClickedOnExtension(one, other, visit);
  ForEachClickedOnExtension(other, one, visitTurned);
}

// What the program has placed there gives way to its extension lines, and what isn't bound to a size also to its value
// and line. Whether the size of a circle stands beside a frame is weighed against the rest, as it turns round that.
bool MakesRoomFor(const Cover& dimension, const Cover& other, Contact contact) {
  if (contact == Contact::ExtensionAlongLine) return !dimension.extensionLines.empty() && !IsPutByHand(*other.drawing);
  if (contact != Contact::ReadWithSize) return false;
  if (ShowsCircle(*dimension.drawing) || ShowsCircle(*other.drawing)) return true;
  return dimension.drawing->Is(DimensionDrawingType) && !IsPutByHand(*other.drawing) &&
         !OwnLinkToMaster(*other.drawing);
}

// How far a dimension has to go on until no extension line crosses a dimension line: short sizes come to lie near the
// part, long ones outside them. Its own extension lines only get longer on the way.
double WayPastExtensions(const Cover& neighbour, const Cover& own, const QORMathVector2D& direction) {
  for (const Area& extension : own.extensionLines)
    for (const Area& line : neighbour.lines)
      if (WayPast(line, AreaOf(MiddleOf(extension)), direction) > 0) return QORMathInfinite;
  double way = 0;
  for (const Area& extension : neighbour.extensionLines)
    for (const Area& line : own.lines) way = std::max(way, WayPast(AreaOf(MiddleOf(extension)), line, direction));
  return way;
}

bool IsBarredBy(Demand demand, Contact contact) {
  if (demand == Demand::TextsApart) return contact == Contact::Text;
  const bool isMinor =
      contact == Contact::Line || contact == Contact::ExtensionAlongLine || contact == Contact::ReadWithSize;
  return demand < Demand::LinesMayMeet || !isMinor;
}

// Beyond the margin that the place may have already.
double GapAt(Contact contact) {
  if (contact == Contact::ReadWithSize) return 0;
  return contact == Contact::TextNearText ? Gap - MarginOfText : Gap;
}

constexpr double ArrowLength = 3;

// An arrow ends where it does, even at another text or in line with a size. Only the rest of its leader can be brought
// off that.
void LeaveOutArrows(Cover& cover) {
  cover.tips.clear();
  cover.clickedTips.clear();
  cover.arrowEnds.clear();
  for (const Feature* leader : AllLeadersOf(*cover.drawing))
    for (Area& line : cover.lines) {
      if (!QORIsNoLength(MiddleOf(line).from.DistanceTo(leader->Get(LeaderPoints).front()))) continue;
      const QORMathVector2D way = line[1] - line[0], step = way.Normalized() * std::min(ArrowLength, way.Norm());
      line[0] = line[0] + step;
      line[2] = line[2] + step;
    }
}

Area ArrowOf(const Feature& leader) {
  const auto [end, next] = FirstStretchOf(leader);
  const QORMathPoint2D start = end + (next - end).Normalized() * std::min(ArrowLength, end.DistanceTo(next));
  return AreaOf({end, start});
}

// All but what hangs on the master.
double WayPastNeighbours(const Feature& drawing, const Feature& master, const QORMathVector2D& direction,
                         Demand demand) {
  Cover own = CoverNow(drawing);
  const auto neighbours = CoversRound(drawing);
  if (!neighbours) return QORMathInfinite;
  if (demand != Demand::ArrowsClear) LeaveOutArrows(own);
  // Those of an angle lengthen its legs, wherever it stands.
  const bool isAngle = drawing.Is(DimensionDrawingType) && MeasureOf(drawing) == Measure::Angle;
  const bool mayCover = demand >= Demand::ExtensionsMayCover;
  if (mayCover || isAngle) own.extensionLines.clear();
  if (mayCover && drawing.Is(DimensionDrawingType) && CentreOfLine(drawing)) own.lines = own.slimLines;
  double way = 0;
  for (const Cover* neighbour : *neighbours) {
    if (LieFarApart(own.whole, neighbour->whole)) continue;
    double past = 0;
    ForEachContact(own, *neighbour, [&](Contact contact, const Area& place, const Area& other) {
      const double further = IsBarredBy(demand, contact) ? WayPast(other, place, direction, GapAt(contact)) : 0;
      if (further > past && !MakesRoomFor(own, *neighbour, contact)) past = further;
    });
    if (demand <= Demand::AllClear && !own.extensionLines.empty() && !neighbour->extensionLines.empty())
      past = std::max(past, WayPastExtensions(*neighbour, own, direction));
    if (past > way && !IsOrHangsOn(*neighbour->drawing, master)) way = past;
  }
  return way;
}

// The value of a size on its face stands beyond that: between the edges, its line needs as much room on both sides.
Area RoomBetweenEdges(const Cover& cover, std::size_t line) {
  const Area& room = cover.lines[line];
  if (!cover.liesOnFace) return room;
  return Moved(room, MiddleOf(cover.slimLines[line]).from - MiddleOf(room).from);
}

// With its foot on an edge, a roughness symbol would seem to stand on that.
Area TextWithFoot(const Cover& cover) {
  constexpr double Touching = 0.5;
  Area room = cover.text;
  if (!cover.drawing->Is(RoughnessDrawingType)) return room;
  const QORMathVector2D down = (room[0] - room[2]).Normalized() * Touching;
  for (const std::size_t corner : {0, 1}) room[corner] = room[corner] + down;
  return room;
}

double WayPastEdges(const Cover& cover, const PartInView& part, const QORMathVector2D& direction,
                    Demand demand = Demand::ArrowsClear) {
  double way = 0;
  const auto pass = [&](const Area& place, bool mayCross) {
    const CoveredArea covered(place);
    for (const Segment2D& line : part.edges) {
      if (covered.LiesBeside(line)) continue;
      const Area edge = AreaOf(line);
      if (!(mayCross && MayCross(place, edge))) way = std::max(way, WayPast(edge, place, direction));
    }
  };
  if (part.concernsLine)
    for (std::size_t line = 0; line < cover.lines.size(); ++line)
      pass(demand >= Demand::ExtensionsMayCover ? cover.slimLines[line] : RoomBetweenEdges(cover, line), true);
  if (part.concernsText || demand == Demand::ExtensionsMayCover) pass(TextWithFoot(cover), false);
  return way;
}

double WayOutOfHoles(const Cover& cover, const PartInView& part, const QORMathVector2D& direction) {
  double way = 0;
  for (const Areas* each : {&part.holes, &part.bodies})
    for (const Area& area : *each) way = std::max(way, WayPast(area, TextWithFoot(cover), direction));
  return way;
}

bool HasLineInHole(const Cover& cover, const PartInView& part) {
  return std::ranges::any_of(cover.slimLines, [&](const Area& line) {
    return std::ranges::any_of(part.holes, std::bind_front(&Overlap, line));
  });
}

template <class Test>
bool StandsNearerToLike(const Cover& size, const PartInView& part, Test isMeant) {
  const QORMathPoint2D value = size.text[0] + (size.text[3] - size.text[0]) * 0.5;
  return std::ranges::any_of(part.likes, [&](const Segment2D& like) {
    return like.DistanceTo(value) < part.measured.DistanceTo(value) && isMeant(like);
  });
}

bool StandsNearerToLike(const Cover& size, const PartInView& part) {
  return StandsNearerToLike(size, part, [](const Segment2D&) { return true; });
}

// However far it goes on: that reaches as far in the direction as what it measures.
bool StaysNearerToLike(const Cover& size, const PartInView& part, const QORMathVector2D& direction) {
  const auto reachOf = [&](const Segment2D& each) {
    return std::max((each.from - QORMathPoint2D()) * direction, (each.to - QORMathPoint2D()) * direction);
  };
  return StandsNearerToLike(size, part, [&](const Segment2D& like) { return reachOf(like) >= reachOf(part.measured); });
}

// Beyond a gap. What goes on from its start looks like one with that.
bool ReachesOther(const Segment2D& extension, const std::vector<Segment2D>& edges) {
  const QORMathVector2D along = (extension.to - extension.from).Normalized();
  std::vector<Extent> onLine;
  for (const Segment2D& edge : edges) {
    const QORMathVector2D from = edge.from - extension.from, to = edge.to - extension.from;
    if (!QORIsNoLength(from * LeftOf(along)) || !QORIsNoLength(to * LeftOf(along))) continue;
    const auto [low, high] = std::minmax({from * along, to * along});
    onLine.push_back({low, high});
  }
  std::ranges::sort(onLine, {}, &Extent::from);
  double own = QORFunctionEpsg();
  for (const Extent& each : onLine)
    if (each.from > own)
      return each.from < extension.Length();
    else
      own = std::max(own, each.to + QORFunctionEpsg());
  return false;
}

// On a keyway itself, a line may cross the bore that this is open to.
bool CrossesHole(const PartInView& part, const Segment2D& line, bool isOnSlot) {
  const auto isCrossed = [&](const PartInView::Bore& bore) {
    const bool isOpenToSlot = isOnSlot && part.measured.DistanceTo(bore.centre) < bore.radius;
    return !isOpenToSlot && line.DistanceTo(bore.centre) < bore.radius;
  };
  return std::ranges::any_of(part.otherBores, isCrossed) ||
         std::ranges::any_of(part.otherPockets, [&](const Area& pocket) { return Overlap(AreaOf(line), pocket); });
}

// It crosses the outline, or goes off from that beside the leader, as a shaft does from its flange.
bool GoesOffFrom(const Segment2D& outline, const Segment2D& edge, const QORMathVector2D& off) {
  const auto goesOff = [&](const QORMathPoint2D& from, const QORMathPoint2D& to) {
    return outline.DistanceTo(from) < 2 * Resolution && (to - from) * off > QORFunctionEpsg();
  };
  return outline.Crosses(edge) ||
         (edge.LiesAcross(outline) && (goesOff(edge.from, edge.to) || goesOff(edge.to, edge.from)));
}

// What stands in line with a size goes on from that, and is about the same.
bool SeemsToMeanOther(const Features& group, const PartInView& part) {
  if (SeemsToMeanOther(CoverNow(*group.front()), part)) return true;
  return group.front()->Is(DimensionDrawingType) && std::ranges::any_of(group, [&](const Feature* member) {
           if (!StandsInLine(*member)) return false;
           return CrossesHole(part, CoverNow(*member).line, false) || EndsInGap(part, CoverNow(*member));
         });
}

double WayPastOwnArrows(const Feature& drawing, const QORMathVector2D& direction) {
  double way = 0;
  for (const Feature* leader : AllLeadersOf(drawing)) {
    const QORMathPoint2D end = leader->Get(LeaderPoints).front();
    way = std::max(way, WayPast(AreaOf(end), BoxOfDrawing(drawing), direction));
  }
  return way;
}

// What goes along with the drawing stays in the way of its lines, however far they go; but the line of a circle's size
// turns as that goes on.
double WayPastOwnLines(const Features& group) {
  const bool turns = ShowsCircle(*group.front());
  if (group.size() == 1 || (group.front()->Is(DimensionDrawingType) && !turns)) return 0;
  std::vector<Cover> covers;
  for (const Feature* member : group) covers.emplace_back(CoverNow(*member));
  const auto isCrossed = [&](const Cover& one) {
    return std::ranges::any_of(covers, [&](const Cover& other) {
      return RunsThrough(one, other) || (&one != &other && Overlap(one.text, other.text));
    });
  };
  return !std::ranges::any_of(covers, isCrossed) ? 0 : turns ? Gap : QORMathInfinite;
}

// Between these, if they are as close together.
bool IsCloseToAllExtensionLines(const Cover& size, const QORMathPoint2D& end) {
  return !size.extensionLines.empty() && std::ranges::all_of(size.extensionLines, [&](const Area& line) {
    return MiddleOf(line).DistanceTo(end) < ClearOfSize - QORFunctionEpsg();
  });
}

// What of an arrow an extension line mustn't touch. One that begins close behind its end, as in the centre of a small
// hole, leads to the same.
Area TipBeside(const Area& extension, const Area& tip) {
  const QORMathVector2D toEnd = (tip[1] - tip[0]) * 0.5;
  const QORMathVector2D behind = MiddleOf(extension).from - (MiddleOf(tip).from + toEnd);
  const bool beginsBehind = behind.Norm() < ClearOfSize && behind * toEnd > 0;
  return beginsBehind ? Area{tip[0], tip[0] + toEnd, tip[2], tip[2] + toEnd} : tip;
}

template <class Test>
Features PointingAt(Feature& size, Test isPointedAt) {
  const Cover own(size);
  return DrawingsNear(
      size, own, [&](const Cover& other) { return isPointedAt(own, other) && !IsOrHangsOn(*other.drawing, size); });
}

}  // namespace

bool EndsInGap(const PartInView& part, const Cover& inLine) {
  const auto isInGap = [&](const QORMathPoint2D& end) {
    return std::ranges::any_of(part.gapsInWall, std::bind_front(&Overlap, AreaOf(end)));
  };
  const QORMathPoint2D end = inLine.line.from;
  if (!isInGap(end)) return false;
  const QORMathPoint2D middle = DimensionLineOf(*MasterBehind(*OwnLinkToMaster(*inLine.drawing)))[1];
  return !isInGap(middle + (middle - end));
}

bool RunsThroughHole(const PartInView& part, const Cover& place) {
  const QORMathPoint2D middle = place.line.PointAt(place.line.Length() / 2);
  const Segment2D way{part.measured.Nearest(middle), middle};
  const bool isOnSlot = !QORIsNoLength(part.measured.Length()) && QORIsNoLength(way.Length());
  const auto crossesHole = [&](const Segment2D& line) { return CrossesHole(part, line, isOnSlot); };
  // Between its extension lines there would be another one.
  if (!place.extensionLines.empty() && crossesHole(way)) return true;
  return std::ranges::any_of(place.slimLines, [&](const Area& line) { return crossesHole(MiddleOf(line)); });
}

bool EndsAtOtherEdge(const std::vector<Segment2D>& edges, const QORMathPoint2D& arrowEnd, const QORMathVector2D& off,
                     double share) {
  constexpr double Apart = 1.5;
  // Most are far off, and a part has thousands.
  const auto liesBeyond = [](double place, double from, double to, double margin) {
    return place < std::min(from, to) - margin || place > std::max(from, to) + margin;
  };
  const auto comesWithin = [&](double margin) {
    return std::views::filter([=](const Segment2D& edge) {
      return !liesBeyond(arrowEnd.x, edge.from.x, edge.to.x, margin) &&
             !liesBeyond(arrowEnd.y, edge.from.y, edge.to.y, margin) && edge.DistanceTo(arrowEnd) < margin - Resolution;
    });
  };
  for (const Segment2D& outline : edges | comesWithin(2 * Resolution))
    for (const Segment2D& edge : edges | comesWithin(Apart * share))
      if (GoesOffFrom(outline, edge, off)) return true;
  return false;
}

bool HasArrowAtEdge(const std::vector<Segment2D>& edges, const Cover& place) {
  const auto endsAtEdge = [&](const Area& tip) {
    const Segment2D middle = MiddleOf(tip);
    return EndsAtOtherEdge(edges, middle.PointAt(middle.Length() / 2), middle.from - middle.to, 1);
  };
  return std::ranges::any_of(place.tips, endsAtEdge) ||
         std::ranges::any_of(place.arrowEnds,
                             [&](const QORMathPoint2D& end) { return EndsAtOtherEdge(edges, end, {}, 1); });
}

bool SeemsToComeFromOther(const Cover& size, const PartInView& part) {
  return std::ranges::any_of(size.extensionLines,
                             [&](const Area& line) { return ReachesOther(MiddleOf(line), part.edges); });
}

bool SeemsToMeanOther(const Cover& cover, const PartInView& part) {
  // A distance may have no better place.
  const bool isSizeOfRound = cover.drawing->Is(DimensionDrawingType) && IsSizeOfRound(*cover.drawing);
  return StandsNearerToLike(cover, part) || RunsThroughHole(part, cover) ||
         (isSizeOfRound && SeemsToComeFromOther(cover, part));
}

double WayPastNext(const Feature& drawing, const QORMathVector2D& direction, Demand demand) {
  const double way = WayPastOwnArrows(drawing, direction);
  return way > 0 ? way : WayPastNeighbours(drawing, drawing, direction, demand);
}

double WayPastNext(const Features& group, const QORMathVector2D& direction, Demand demand, const PartInView& part,
                   bool leavesHoles) {
  const Feature& drawing = *group.front();
  if (const double way = demand < Demand::TextsApart ? WayPastOwnLines(group) : 0) return way;
  // What stands beside it may swing clear while the first one goes on.
  for (const Feature* slave : group | std::views::drop(1))
    if (const double way = WayPastNeighbours(*slave, drawing, direction, demand)) return way;
  const Cover& own = CoverNow(drawing);
  if (const double way = WayPastEdges(own, part, direction, demand)) return way;
  if (SeemsToMeanOther(group, part)) {
    // Its extension lines only lead further from what it measures.
    const bool isForGood = !own.extensionLines.empty() || StaysNearerToLike(own, part, direction);
    return isForGood ? QORMathInfinite : Gap;
  }
  return leavesHoles ? WayOutOfHoles(own, part, direction) : 0;
}

bool IsClear(Feature& drawing, const PartInView& part) {
  const Cover& place = CoverNow(drawing);
  return WayPastNeighbours(drawing, drawing, {1, 0}, Demand::ArrowsClear) == 0 && !LiesOn(part, place) &&
         !RunsThroughHole(part, place);
}

bool LiesOn(const PartInView& part, const Cover& place) {
  return WayPastEdges(place, part, {1, 0}) > 0 || LiesInHole(part, place);
}

bool LiesInHole(const PartInView& part, const Cover& place) {
  return StandsNearerToLike(place, part) || WayOutOfHoles(place, part, {1, 0}) > 0;
}

Contact ContactOf(const Cover& one, const Cover& other) {
  if (LieFarApart(one.whole, other.whole)) return Contact::None;
  Contact worst = Contact::None;
  ForEachContact(one, other, [&](Contact contact, const Area& place, const Area& otherPlace) {
    if (contact > worst && Overlap(place, otherPlace)) worst = contact;
  });
  const bool runsThrough = worst == Contact::LineNearText && (RunsThrough(one, other) || RunsThrough(other, one));
  return runsThrough ? Contact::LineThroughText : worst;
}

bool RunsThrough(const Cover& one, const Cover& other) {
  return one.drawing != other.drawing && std::ranges::any_of(one.slimLines, [&](const Area& line) {
           return Overlap(AreaOf(MiddleOf(line)), other.text);
         });
}

Disturbance DisturbanceOf(const Features& group, const PartInView& part, const Features& leftOut,
                          const Disturbance& enough) {
  const Cover& first = CoverNow(*group.front());
  Disturbance worst{.seemsToMeanOther = SeemsToMeanOther(group, part)};
  if (WayPastOwnLines(group) > 0) worst.contact = Contact::LineThroughText;
  for (const Feature* member : group) {
    const Cover& own = CoverNow(*member);
    const auto neighbours = CoversNear(*member, own);
    if (!neighbours) return {.contact = Contact::Text};
    Cover slim = own;
    if (ShowsCircle(*member)) slim.lines = own.slimLines;
    for (const Cover* each : *neighbours) {
      if (worst >= enough) return worst;
      const Contact contact = ContactOf(own, *each);
      if (contact == Contact::None || MakesRoomFor(own, *each, contact) || std::ranges::count(leftOut, each->drawing) ||
          IsOrHangsOn(*each->drawing, *group.front()))
        continue;
      worst.isCloseBy = true;
      worst.contact = std::max(worst.contact, ContactOf(slim, *each));
    }
  }
  // What stands in line may still go on along that.
  const auto isInHole = [&](const Feature* member) {
    return !StandsInLine(*member) && WayOutOfHoles(CoverNow(*member), part, {1, 0}) > 0;
  };
  worst.isInHole =
      std::ranges::any_of(group, isInHole) || (!first.extensionLines.empty() && HasLineInHole(first, part));
  const bool isBarred = WayPastEdges(first, part, {1, 0}) > 0;
  // Where its value may lie over an edge, it had better not.
  worst.isOnEdge = isBarred || WayPastEdges(first, part, {1, 0}, Demand::ExtensionsMayCover) > 0;
  // An arc on a rim can't be told from that.
  if (isBarred && !part.concernsText) worst.contact = std::max(worst.contact, Contact::LineThroughText);
  return worst;
}

bool LiesOnExtensionLineOf(const Cover& dimension, const Cover& other) {
  bool isOnLine = false;
  ForEachOnExtension(dimension, other,
                     [&](Contact, const Area& line, const Area& place) { isOnLine |= Overlap(line, place); });
  return isOnLine;
}

bool Underlines(const Cover& one, const Cover& size) {
  bool isUnder = false;
  ForEachUnderValue(one, size, [&](const Area& line, const Area& place) { isUnder |= Overlap(line, place); });
  return isUnder;
}

bool StrikesThrough(const Cover& one, const Cover& other) {
  return RunsThrough(one, other) || std::ranges::any_of(one.extensionLines, std::bind_front(&Overlap, other.text));
}

bool ReadsWithSize(const Area& frame, const Cover& size) {
  const auto isBeside = std::bind_front(&Overlap, WithMargin(frame, ReadTogether));
  return isBeside(size.text) || std::ranges::any_of(size.slimLines, isBeside);
}

bool IsPointedAt(const Cover& size, const Cover& other) {
  constexpr double Close = 2;
  if (!size.drawing->Is(DimensionDrawingType) || other.drawing->Is(DimensionDrawingType)) return false;
  return std::ranges::any_of(other.arrowEnds, [&](const QORMathPoint2D& end) {
    return std::ranges::any_of(
        size.slimLines, [&](const Area& line) { return MiddleOf(line).DistanceTo(end) < Close - QORFunctionEpsg(); });
  });
}

Features PointingAtLineOf(Feature& size) { return PointingAt(size, &IsPointedAt); }

Features SizesPointedAtBy(Feature& drawing) {
  const Cover own(drawing);
  return DrawingsNear(
      drawing, own, [&](const Cover& size) { return IsPointedAt(size, own) && !IsOrHangsOn(drawing, *size.drawing); });
}

bool LeadsPastArrowOf(const Cover& size, const Cover& other) {
  const auto isPassed = [&](const Area& line) {
    return std::ranges::any_of(other.tips, [&](const Area& tip) { return Overlap(line, TipBeside(line, tip)); });
  };
  return std::ranges::any_of(size.extensionLines, isPassed) ||
         std::ranges::any_of(other.arrowEnds, std::bind_front(&IsCloseToAllExtensionLines, size));
}

Features PointingAtExtensionLinesOf(Feature& size) { return PointingAt(size, &LeadsPastArrowOf); }

Features MeetingOnClickedArrow(Feature& drawing) {
  const Cover own(drawing);
  return DrawingsNear(drawing, own, [&](const Cover& other) {
    bool meets = false;
    const auto look = [&](Contact, const Area& line, const Area& tip) { meets |= Overlap(line, tip); };
    ForEachClickedOnExtension(own, other, look);
    ForEachClickedOnExtension(other, own, look);
    return meets;
  });
}

Areas ArrowsOf(const Feature& drawing) {
  Areas arrows;
  for (const Feature* leader : AllLeadersOf(drawing)) arrows.push_back(ArrowOf(*leader));
  return arrows;
}

bool HasTextOn(const Areas& arrows, const Cover& other) {
  return std::ranges::any_of(arrows, [&](const Area& arrow) { return Overlap(arrow, other.text); });
}

bool HasArrowInSymbol(const Feature& drawing) {
  const auto isSymbolThere = [arrows = ArrowsOf(drawing)](const Cover& each) {
    return StandsOnSurface(*each.drawing) && HasTextOn(arrows, each);
  };
  return !DrawingsNear(drawing, CoverNow(drawing), isSymbolThere).empty();
}

bool CrossesAny(const Area& line, const Areas& others) {
  return std::ranges::any_of(others, [&](const Area& other) { return MiddleOf(other).Crosses(MiddleOf(line)); });
}

bool CrossesLeaders(const Feature& drawing) {
  const Cover own(drawing);
  const auto isCrossed = [&](const Cover& other) {
    return !other.drawing->Is(DimensionDrawingType) &&
           std::ranges::any_of(own.lines, [&](const Area& line) { return CrossesAny(line, other.lines); });
  };
  return !DrawingsNear(drawing, own, isCrossed).empty();
}

bool ExtendsOverSize(const Feature& dimension) {
  const Cover own(dimension);
  const auto isSizeThere = [&](const Cover& each) {
    return each.drawing->Is(DimensionDrawingType) && LiesOnExtensionLineOf(own, each);
  };
  return !DrawingsNear(dimension, own, isSizeThere).empty();
}

bool IsContinued(const Feature& dimension) {
  const Cover own(dimension);
  const auto runsAlong = [&](const Area& line) {
    return std::ranges::any_of(own.slimLines,
                               [&](const Area& each) { return !MayCross(line, each) && Overlap(line, each); });
  };
  const auto continuesIt = [&](const Cover& other) {
    return other.drawing->Is(DimensionDrawingType) &&
           (LiesOnExtensionLineOf(other, own) || std::ranges::any_of(other.slimLines, runsAlong));
  };
  return !DrawingsNear(dimension, own, continuesIt).empty();
}

bool CoversText(Feature& drawing) {
  return WayPastNeighbours(drawing, drawing, {1, 0}, Demand::TextsApart) > 0 ||
         WayPastNeighbours(drawing, HeadOfFamily(drawing), {1, 0}, Demand::LinesMayMeet) > 0;
}

}  // namespace host
