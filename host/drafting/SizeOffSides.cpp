#include "drafting/SizeOffSides.h"

#include <algorithm>
#include <array>

#include "drafting/Covering.h"
#include "drafting/Crowding.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLineUp.h"
#include "drafting/InTheWay.h"
#include "drafting/ValueOnLine.h"
#include "geometry/PartOutline.h"
#include "geometry/PartsNear.h"
#include "model/Attempt.h"

namespace host {
namespace {

double LengthOfExtensionLines(const Feature& dimension) {
  const auto starts = StartsOfExtensionLines(dimension);
  const auto line = DimensionLineOf(dimension);
  return starts.front().DistanceTo(line.front()) + starts.back().DistanceTo(line.back());
}

// From the lowest to the highest of what a line has to pass. What is so far off that it has room before that is no
// obstacle.
Extent PastObstacles(Extent passed, std::vector<Extent> obstacles) {
  constexpr double Room = 2 * DistanceFromGeometry;
  std::ranges::sort(obstacles, {}, &Extent::from);
  for (const Extent& each : obstacles)
    if (each.from < passed.to + Room) passed.to = std::max(passed.to, each.to);
  std::ranges::sort(obstacles, std::greater(), &Extent::to);
  for (const Extent& each : obstacles)
    if (each.to > passed.from - Room) passed.from = std::min(passed.from, each.from);
  return passed;
}

// Across a straight dimension line. A solid that encloses all that is measured is no obstacle: the distance of two
// holes stays beside them, over their plate. Only the size of one of them goes past that too.
struct Surroundings {
  Extent obstructed;      // by the measured parts
  Extent withNeighbours;  // also by the other parts of the product
  Extent enclosing{QORMathInfinite, -QORMathInfinite};
  std::vector<Extent> obstacles;  // all others that a line would cross
  Reals endsOfSolids;             // also of those that it would only touch
};

Surroundings SurroundingsOf(const Feature& dimension, const Footing& footing) {
  const QORMathPlane plane = MannerOf(dimension).plane;
  const Extent measured{0, footing.length}, width{0, footing.width};
  const Extent touched{-2 * Resolution, footing.length + 2 * Resolution};
  const auto extentAlong = [&](const auto& solid, const QORMathVector2D& direction) {
    return ExtentAlong(solid, {plane.To3D(footing.origin), plane.To3D(direction)});
  };
  Surroundings found;
  std::vector<Extent>& obstacles = found.obstacles;
  const auto encloses = [&](const auto& solid) {
    return !IsSizeOfRound(dimension) && extentAlong(solid, footing.along).Holds(measured) &&
           extentAlong(solid, LeftOf(footing.along)).Holds(width);
  };
  const auto add = [&](const auto& solid) {
    const Extent height = extentAlong(solid, LeftOf(footing.along)), length = extentAlong(solid, footing.along);
    if (length.Overlaps(touched)) found.endsOfSolids.insert(found.endsOfSolids.end(), {height.from, height.to});
    if (encloses(solid))
      found.enclosing.Include(height);
    else if (length.Overlaps(measured))
      obstacles.push_back(height);
  };
  for (Feature* element : ElementsInParts(dimension)) std::ranges::for_each(SolidsAround(*element), add);
  found.obstructed = PastObstacles(width, obstacles);
  const PartsInPlace measuredParts = PartsMeasuredBy(dimension);
  const QORMathLine sight(plane.To3D(MiddleOf(footing)), plane.GetNormal());
  for (const PlacedPart& part : PartsNear(sight, footing.length + footing.width + FarOff, measuredParts)) {
    if (measuredParts.contains(part.place)) continue;
    // The box round a shaft encloses what its collar leaves free.
    if (encloses(part.outline))
      std::ranges::for_each(SolidsIn(part.place), add);
    else
      add(part.outline);
  }
  found.withNeighbours = PastObstacles(width, obstacles);
  return found;
}

// How far across the footing the lines lie that it would continue, end to end.
std::vector<double> LinesToContinue(const Feature& dimension, const Footing& footing) {
  const QORMathVector2D left = LeftOf(footing.along);
  const auto line = DimensionLineOf(dimension);
  Cover sought(dimension);
  for (const QORMathPoint2D& end : {line.front(), line.back()})
    sought.lines.push_back(AreaOf({end - left * Nearby, end + left * Nearby}));
  const auto extentOf = [&](const Segment2D& each) {
    const auto [from, to] =
        std::minmax({(each.from - footing.origin) * footing.along, (each.to - footing.origin) * footing.along});
    return Extent{from, to};
  };
  const Extent own = extentOf({line.front(), line.back()});
  std::vector<double> places;
  for (const Cover* each : CoversNear(dimension, sought).value_or(std::vector<const Cover*>())) {
    if (!each->drawing->Is(DimensionDrawingType) || !HasExtensionLines(*each->drawing)) continue;
    const Extent other = extentOf(each->line);
    const bool isNext = QORIsNoLength(own.from - other.to) || QORIsNoLength(other.from - own.to);
    if (isNext && CanLineUp(dimension, *each->drawing)) places.push_back((each->line.from - footing.origin) * left);
  }
  return places;
}

// A chain stays on one line, over the same solid or beside that.
std::vector<Way> WaysOntoChains(const Feature& dimension, const Footing& footing, const Surroundings& surroundings) {
  const auto& [obstructed, withNeighbours, enclosing, obstacles, endsOfSolids] = surroundings;
  const QORMathVector2D left = LeftOf(footing.along);
  const double place = (FootOfValue(dimension) - footing.origin) * left;
  const auto isOverSolid = [&](double line) { return enclosing.Holds({line, line}); };
  const auto isOnObstacle = [&](double line) {
    return std::ranges::any_of(obstacles, [&](const Extent& each) { return each.Holds({line, line}); });
  };
  std::vector<Way> ways;
  for (const double line : LinesToContinue(dimension, footing)) {
    const double distance = std::max(line - obstructed.to, obstructed.from - line);
    if (distance > DistanceFromGeometry / 2 && isOverSolid(line) == isOverSolid(place) && !isOnObstacle(line))
      ways.push_back({.direction = left, .room = 0, .start = left * (line - place)});
  }
  std::ranges::sort(ways, {}, [](const Way& way) { return way.start.Norm(); });
  return ways;
}

struct Trial {
  // Rather, both lines are a little longer or, with one that seems to come from another face, much longer.
  double Effort() const {
    constexpr double AwayFromOther = 10;
    return extensions + (seemsToMeanOther ? 2 * AwayFromOther : 0) + (seemsToComeFromOther ? 2 * Nearby : 0);
  }
  bool IsMisread() const { return seemsToMeanOther || seemsToComeFromOther; }

  double extensions;
  bool seemsToMeanOther;  // feature of the part
  bool seemsToComeFromOther;
};

Trial Try(Feature& dimension, const Way& way, const PartInView& part) {
  MoveDrawing(dimension, way.start);
  const Cover cover(dimension);
  const auto isThere = [&](const DrawingBox& hole) { return Overlap(hole, cover.text); };
  const Trial trial{LengthOfExtensionLines(dimension),
                    std::ranges::any_of(part.holes, isThere) || SeemsToMeanOther(cover, part),
                    SeemsToComeFromOther(cover, part)};
  MoveDrawing(dimension, -way.start);
  return trial;
}

// How its value gets from its place beyond the last end of its line and the first one.
std::array<QORMathVector2D, 2> WaysPastEnds(const Feature& dimension) {
  const auto [first, last, from, to] = LineEndsOf(dimension);
  const QORMathVector2D along = AlongLineOf(dimension);
  return {along * (last + Gap - from), along * (first - Gap - to)};
}

// Also with the value beyond one end of its line or the other.
void AddWays(const Feature& dimension, const std::vector<Way>& added, std::vector<Way>& ways) {
  ways.insert(ways.end(), added.begin(), added.end());
  for (const Way& way : added)
    for (const QORMathVector2D& pastEnd : WaysPastEnds(dimension))
      ways.push_back({way.direction, way.room, way.start + pastEnd});
}

// In the widest gap between solids where its extension lines come from the measured faces alone, if its line has room
// there: the value may stand beyond that.
std::vector<Way> WaysBetweenSolids(Feature& dimension, const Footing& footing, double place,
                                   const Surroundings& surroundings, const PartInView& part) {
  constexpr double LeastRoom = 0.4 * DistanceFromGeometry;
  const QORMathVector2D left = LeftOf(footing.along);
  Reals ends = surroundings.endsOfSolids;
  std::ranges::sort(ends);
  double widest = LeastRoom;
  std::vector<Way> ways;
  for (std::size_t each = 1; each < ends.size(); ++each) {
    const Extent gap{ends[each - 1], ends[each]};
    const double room = gap.to - gap.from;
    const QORMathVector2D toMiddle = left * (gap.from + room / 2 - place);
    const auto fillsIt = [&](const Extent& solid) { return solid.Overlaps(gap); };
    if (room <= widest || fillsIt(surroundings.enclosing) || std::ranges::any_of(surroundings.obstacles, fillsIt) ||
        Try(dimension, {.start = toMiddle}, part).IsMisread())
      continue;
    widest = room;
    const double aside = (room - LeastRoom) / 2;
    ways = {{left, aside, toMiddle}, {-left, aside, toMiddle}};
  }
  AddWays(dimension, std::exchange(ways, {}), ways);
  const QORAttempt trial;
  return StepOffLines(dimension, ways, part, OnPart::Never) ? ways : std::vector<Way>();
}

// The longer rest of a stretch beside what is missing there.
void LeaveOut(const Extent& missing, Extent& stretch) {
  const double before = std::min(missing.from, stretch.to) - stretch.from;
  const double behind = stretch.to - std::max(missing.to, stretch.from);
  if (std::max(before, behind) < QORFunctionEpsg()) return;
  if (before > behind + QORFunctionEpsg())
    stretch.to = stretch.from + before;
  else
    stretch.from = stretch.to - behind;
}

// Across the footing, from where to where a keyway or web has both walls, beside bores that open it and the eyes at its
// ends, and no hole between these.
Extent StretchWithWalls(const Footing& footing, const PartInView& part) {
  const QORMathVector2D left = LeftOf(footing.along);
  Extent walls{0, footing.width};
  for (const auto& [centre, radius] : part.otherBores) {
    const QORMathVector2D toCentre = centre - MiddleOf(footing);
    const double toWall = std::abs(std::abs(toCentre * footing.along) - footing.length / 2);
    if (toWall >= radius) continue;
    const double place = footing.width / 2 + toCentre * left, half = std::sqrt(radius * radius - toWall * toWall);
    LeaveOut({place - half, place + half}, walls);
  }
  for (const Area& hole : part.holes) {
    const Extent reach = ExtentAlong(hole, footing.origin, footing.along);
    if (Extent{0, footing.length}.Holds(reach)) LeaveOut(ExtentAlong(hole, footing.origin, left), walls);
  }
  return walls;
}

// In the middle of what it measures or, where an arrow ends on its line or an extension line would go on as that,
// beside it.
std::vector<Way> WaysOnFigure(Feature& dimension, const Footing& footing, double place, const PartInView& part) {
  const Extent walls = StretchWithWalls(footing, part);
  const QORMathVector2D left = LeftOf(footing.along), toMiddle = left * ((walls.from + walls.to) / 2 - place);
  MoveDrawing(dimension, toMiddle);
  const bool isPointedAt = !PointingAtLineOf(dimension).empty(), isContinued = IsContinued(dimension);
  MoveDrawing(dimension, -toMiddle);
  const double room = isPointedAt || isContinued ? std::max((walls.to - walls.from) / 2 - ClearOfEdge, 0.0) : 0;
  const double aside = isContinued ? std::min(room, DistanceFromGeometry / 2) : 0;
  return {{left, room - aside, toMiddle + left * aside}, {-left, room - aside, toMiddle - left * aside}};
}

// With its value. Near the end of the part it goes past this, so that the outline strikes no value through.
void GoPastHoles(Way& way, const Cover& cover, double toEndOfPart, const PartInView& part) {
  const auto wayPast = [&](const Area& hole, const Area& place) {
    return WayPast(hole, Moved(place, way.start), way.direction);
  };
  const auto stepPastNext = [&] {
    double step = 0;
    for (const Area& hole : part.holes)
      if (const double ofLine = wayPast(hole, AreaOf(cover.line)))
        step = std::max({step, ofLine, wayPast(hole, cover.text)});
    return step;
  };
  while (const double step = stepPastNext()) way.start = way.start + way.direction * step;
  const double toEnd = toEndOfPart - way.start * way.direction;
  if (toEnd <= DistanceFromGeometry / 2 && toEnd > -DistanceFromGeometry)
    way.start = way.start + way.direction * (toEnd + DistanceFromGeometry);
}

// Until the line would come into the next one.
double RoomBeforeHoles(const Way& way, const Segment2D& line, const PartInView& part) {
  constexpr double Furthest = 1000;
  const QORMathPoint2D from = line.from + way.start, to = line.to + way.start;
  const QORMathVector2D ahead = way.direction * Furthest;
  const Area passed{from, to, from + ahead, to + ahead};
  double room = QORMathInfinite;
  for (const Area& hole : part.holes)
    if (const double back = WayPast(hole, passed, -way.direction))
      room = std::clamp(Furthest - back, 0.0, room);  // none in one that it touches already
  return room;
}

// Past a hole that lies between its extension lines, it would be read as the size of that.
bool FramesHole(const Segment2D& line, const PartInView& part) {
  const QORMathVector2D along = (line.to - line.from).Normalized();
  const Area area = AreaOf(line);
  return std::ranges::any_of(part.holes, [&](const Area& hole) {
    return Overlap(hole, area) && Extent{0, line.Length()}.Holds(ExtentAlong(hole, line.from, along));
  });
}

// Through another hole, a line would seem to end in that. So each way leads only from one to the next. None begins far
// from the first one: beyond another part, it would be read as the size of that.
std::vector<Way> WaysBetweenHoles(Way way, const Cover& cover, double toEndOfPart, const PartInView& part) {
  constexpr double Far = 2 * Nearby;
  std::vector<Way> ways;
  while (true) {
    GoPastHoles(way, cover, toEndOfPart, part);
    if (!ways.empty() && (way.start - ways.front().start).Norm() > Far) return ways;
    way.room = RoomBeforeHoles(way, cover.line, part);
    ways.push_back(way);
    if (way.room > Far) return ways;
    way.start = way.start + way.direction * (way.room + 2 * Gap);
    if (part.HasOthers() && FramesHole(Segment2D{cover.line.from + way.start, cover.line.to + way.start}, part))
      return ways;
  }
}

// The same on each of these sides: rather on the other one than past the next hole. The width of a keyway never goes
// past its bore.
template <class ToEndOfPart>
std::vector<Way> WaysBetweenHoles(const std::vector<Way>& sides, const Cover& cover, const PartInView& part,
                                  ToEndOfPart toEndOfPart) {
  const QORMathPoint2D middle = cover.line.PointAt(cover.line.Length() / 2);
  std::vector<Way> ways, beyondHoles;
  for (const Way& side : sides) {
    const std::vector<Way> onSide = WaysBetweenHoles(side, cover, toEndOfPart(side), part);
    const Segment2D detour{middle + side.start, middle + onSide.front().start};
    const auto isPassed = [&](const PartInView::Bore& bore) {
      return detour.DistanceTo(bore.centre) < bore.radius / 2;
    };
    if (std::ranges::any_of(part.otherBores, isPassed)) continue;
    const bool isBeyondHole = part.HasOthers() && detour.Length() > DistanceFromGeometry;
    (isBeyondHole ? beyondHoles : ways).push_back(onSide.front());
    beyondHoles.insert(beyondHoles.end(), onSide.begin() + 1, onSide.end());
  }
  ways.insert(ways.end(), beyondHoles.begin(), beyondHoles.end());
  return ways;
}

// Rather so much further off on one side than with both lines running past the whole part, and rather over another part
// than that far past it.
constexpr double PastPart = 2 * Nearby + QORFunctionEpsg();

// At least so far off the footing, and past the solids on that side.
Way WayToSide(const QORMathVector2D& side, double least, const Footing& footing, double place,
              const Surroundings& surroundings) {
  const QORMathVector2D left = LeftOf(footing.along);
  const bool isAbove = side * left > 0;
  const auto reachOf = [&](const Extent& solids) { return isAbove ? solids.to - footing.width : -solids.from; };
  const double ofMeasured = reachOf(surroundings.obstructed), ofAll = reachOf(surroundings.withNeighbours);
  const double reach = ofAll > ofMeasured + PastPart ? ofMeasured : ofAll;
  const double distance = reach > QORFunctionEpsg() ? std::max(least, reach + DistanceFromGeometry) : least;
  return {.direction = side, .start = left * ((isAbove ? footing.width + distance : -distance) - place)};
}

// With others on both sides, the width of a slot or tab stands on that itself.
void AddWaysOnFigure(Feature& dimension, const Footing& footing, double place, const PartInView& part,
                     std::vector<Way>& ways) {
  AddWays(dimension, std::exchange(ways, {}), ways);
  const std::vector<Way> onFigure = WaysOnFigure(dimension, footing, place, part);
  AddWays(dimension, onFigure, ways);
  for (const QORMathVector2D& pastEnd : WaysPastEnds(dimension))
    ways.push_back({.direction = pastEnd.Normalized(), .start = onFigure.front().start + pastEnd});
}

}  // namespace

Extent ExtentOfObstacles(const Feature& dimension, const Footing& footing) {
  return SurroundingsOf(dimension, footing).withNeighbours;
}

std::vector<Way> WaysOffSides(Feature& dimension, const Footing& footing, const PartInView& part) {
  const QORMathVector2D left = LeftOf(footing.along);
  const double place = (FootOfValue(dimension) - footing.origin) * left;
  const bool hasLikes = part.HasOthers();
  const double off = hasLikes ? DistanceFromGeometry : std::abs(place - footing.width / 2) - footing.width / 2;
  const Surroundings surroundings = SurroundingsOf(dimension, footing);
  const auto wayTo = [&](const QORMathVector2D& side, double least) {
    return WayToSide(side, least, footing, place, surroundings);
  };
  const QORMathVector2D outward = place < footing.width / 2 - QORFunctionEpsg() ? -left : left;
  std::vector<Way> ways{wayTo(outward, off), wayTo(-outward, off)};
  const Trial here = Try(dimension, ways[0], part), there = Try(dimension, ways[1], part);
  const double detour = there.Effort() - here.Effort();
  // What only makes room stays on its side, but where it could be taken for the size of another.
  const bool makesRoom = IsCarried(dimension) && !hasLikes && !here.IsMisread();
  if (detour < -(makesRoom ? PastPart : QORFunctionEpsg())) std::swap(ways[0], ways[1]);
  if (makesRoom || std::abs(detour) > PastPart) ways.pop_back();
  // However far others have driven it on its side, it may have room close by the part on the other one.
  for (Way& way : ways)
    if (way.direction * outward < 0) way = wayTo(-outward, std::min(off, DistanceFromGeometry));
  ways = WaysBetweenHoles(ways, Cover(dimension), part, [&](const Way& way) {
    return way.direction * left > 0 ? surroundings.enclosing.to - place : place - surroundings.enclosing.from;
  });
  const std::vector<Way> between = here.seemsToComeFromOther && there.seemsToComeFromOther
                                       ? WaysBetweenSolids(dimension, footing, place, surroundings, part)
                                       : std::vector<Way>();
  if (!between.empty())
    ways = between;
  else if (hasLikes)
    AddWaysOnFigure(dimension, footing, place, part, ways);
  // Past the part it stays, even where no place is clear of other drawings.
  const QORMathVector2D start = ways[0].start;
  if (!QORIsNoLength(start.Norm())) MoveDrawing(dimension, start);
  for (Way& way : ways) way.start = way.start - start;
  const std::vector<Way> chains = WaysOntoChains(dimension, footing, surroundings);
  ways.insert(ways.begin(), chains.begin(), chains.end());
  return ways;
}

std::vector<QORMathVector2D> WaysOntoChains(const Feature& dimension) {
  const std::optional<Footing> footing = HasExtensionLines(dimension) ? FootingOfFigure(dimension) : std::nullopt;
  if (!footing || footing->opening > 0 || MeasureOf(dimension) == Measure::Chamfer) return {};
  const Footing level = footing->ReadLike({.along = {1, 0}});
  std::vector<QORMathVector2D> ways;
  for (const Way& way : WaysOntoChains(dimension, level, SurroundingsOf(dimension, level))) ways.push_back(way.start);
  return ways;
}

}  // namespace host
