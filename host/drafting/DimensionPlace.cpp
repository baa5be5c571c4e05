#include "drafting/DimensionPlace.h"

#include <algorithm>
#include <set>

#include "drafting/Clearance.h"
#include "drafting/Covering.h"
#include "drafting/Crowding.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionFooting.h"
#include "drafting/DimensionLineUp.h"
#include "drafting/DimensionStance.h"
#include "drafting/InTheWay.h"
#include "drafting/Masters.h"
#include "drafting/PartInView.h"
#include "drafting/SizeOnWall.h"
#include "drafting/ValueOnLine.h"
#include "geometry/Extent.h"
#include "geometry/PartOutline.h"
#include "geometry/PartsNear.h"
#include "geometry/ProductStore.h"
#include "model/Attempt.h"
#include "ttrs/SeenFace.h"

namespace host {
namespace {

constexpr double DistanceFromGeometry = 10;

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
};

Surroundings SurroundingsOf(const Feature& dimension, const Footing& footing) {
  const QORMathPlane plane = MannerOf(dimension).plane;
  const Extent measured{0, footing.length}, width{0, footing.width};
  const auto extentAlong = [&](const auto& solid, const QORMathVector2D& direction) {
    return ExtentAlong(solid, {plane.To3D(footing.origin), plane.To3D(direction)});
  };
  Surroundings found;
  std::vector<Extent> obstacles;
  const auto encloses = [&](const auto& solid) {
    return !IsSizeOfRound(dimension) && extentAlong(solid, footing.along).Holds(measured) &&
           extentAlong(solid, LeftOf(footing.along)).Holds(width);
  };
  const auto add = [&](const auto& solid) {
    const Extent height = extentAlong(solid, LeftOf(footing.along));
    if (encloses(solid))
      found.enclosing.Include(height);
    else if (extentAlong(solid, footing.along).Overlaps(measured))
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
  const auto& [obstructed, withNeighbours, enclosing] = surroundings;
  const QORMathVector2D left = LeftOf(footing.along);
  const double place = (FootOfValue(dimension) - footing.origin) * left;
  const auto isOverSolid = [&](double line) { return enclosing.Holds({line, line}); };
  std::vector<Way> ways;
  for (const double line : LinesToContinue(dimension, footing)) {
    const double distance = std::max(line - obstructed.to, obstructed.from - line);
    if (distance > DistanceFromGeometry / 2 && isOverSolid(line) == isOverSolid(place))
      ways.push_back({.direction = left, .room = 0, .start = left * (line - place)});
  }
  std::ranges::sort(ways, {}, [](const Way& way) { return way.start.Norm(); });
  return ways;
}

struct Trial {
  double extensions;
  bool seemsToMeanOther;  // feature of the part
};

Trial Try(Feature& dimension, const Way& way, const PartInView& part) {
  MoveDrawing(dimension, way.start);
  const Cover cover(dimension);
  const auto isThere = [&](const DrawingBox& hole) { return Overlap(hole, cover.text); };
  const Trial trial{LengthOfExtensionLines(dimension),
                    std::ranges::any_of(part.holes, isThere) || SeemsToMeanOther(cover, part)};
  MoveDrawing(dimension, -way.start);
  return trial;
}

// Rather, both lines are a little longer.
double EffortOf(const Trial& trial) {
  constexpr double AwayFromOther = 10;
  return trial.extensions + (trial.seemsToMeanOther ? 2 * AwayFromOther : 0);
}

// Also with the value beyond one end of its line or the other.
void AddWays(const Feature& dimension, const std::vector<Way>& added, std::vector<Way>& ways) {
  const auto [first, last, from, to] = LineEndsOf(dimension);
  const QORMathVector2D along = AlongLineOf(dimension);
  ways.insert(ways.end(), added.begin(), added.end());
  for (const Way& way : added)
    for (const double pastEnd : {last + Gap - from, first - Gap - to})
      ways.push_back({way.direction, way.room, way.start + along * pastEnd});
}

// Across the footing, from where to where a keyway has both walls: the longer stretch beside a bore that opens it.
Extent StretchWithWalls(const Footing& footing, const PartInView& part) {
  Extent walls{0, footing.width};
  for (const auto& [centre, radius] : part.otherBores) {
    const QORMathVector2D toCentre = centre - MiddleOf(footing);
    const double toWall = std::abs(std::abs(toCentre * footing.along) - footing.length / 2);
    if (toWall >= radius) continue;
    const double place = footing.width / 2 + toCentre * LeftOf(footing.along);
    const double half = std::sqrt(radius * radius - toWall * toWall);
    const double before = std::min(place - half, walls.to) - walls.from;
    const double behind = walls.to - std::max(place + half, walls.from);
    if (std::max(before, behind) < QORFunctionEpsg()) continue;
    if (before > behind + QORFunctionEpsg())
      walls.to = walls.from + before;
    else
      walls.from = walls.to - behind;
  }
  return walls;
}

// In the middle of what it measures or, where an arrow ends on its line, beside that.
std::vector<Way> WaysOnFigure(Feature& dimension, const Footing& footing, double place, const PartInView& part) {
  const Extent walls = StretchWithWalls(footing, part);
  const QORMathVector2D left = LeftOf(footing.along), toMiddle = left * ((walls.from + walls.to) / 2 - place);
  MoveDrawing(dimension, toMiddle);
  const bool isPointedAt = !PointingAtLineOf(dimension).empty();
  MoveDrawing(dimension, -toMiddle);
  const double room = isPointedAt ? std::max((walls.to - walls.from) / 2 - ClearOfEdge, 0.0) : 0;
  return {{left, room, toMiddle}, {-left, room, toMiddle}};
}

Area MovedBy(const QORMathVector2D& step, Area area) {
  for (QORMathPoint2D& corner : area) corner = corner + step;
  return area;
}

// With its value. Near the end of the part it goes past this, so that the outline strikes no value through.
void GoPastHoles(Way& way, const Cover& cover, double toEndOfPart, const PartInView& part) {
  const auto wayPast = [&](const Area& hole, const Area& place) {
    return WayPast(hole, MovedBy(way.start, place), way.direction);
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
  }
}

// Onto the line of a chain; else past the part on the side of the value or, when it is nearer there, on the other one.
std::vector<Way> WaysOffSides(Feature& dimension, const Footing& footing, const PartInView& part) {
  const QORMathVector2D left = LeftOf(footing.along);
  const double place = (FootOfValue(dimension) - footing.origin) * left;
  const bool hasLikes = part.HasOthers();
  const double off = hasLikes ? DistanceFromGeometry : std::abs(place - footing.width / 2) - footing.width / 2;
  const Surroundings surroundings = SurroundingsOf(dimension, footing);
  // Rather further off here than with both lines running past the whole part, and rather over another part than that
  // far past it.
  constexpr double PastPart = 2 * Nearby + QORFunctionEpsg();
  const auto& [obstructed, withNeighbours, enclosing] = surroundings;
  const auto pastSolids = [&](double beyondMeasured, double beyondNeighbours) {
    const double beyond = beyondNeighbours > beyondMeasured + PastPart ? beyondMeasured : beyondNeighbours;
    return beyond > QORFunctionEpsg() ? std::max(off, beyond + DistanceFromGeometry) : off;
  };
  const double above = pastSolids(obstructed.to - footing.width, withNeighbours.to - footing.width);
  const double below = pastSolids(-obstructed.from, -withNeighbours.from);
  std::vector<Way> ways{{.direction = left, .start = left * (footing.width + above - place)},
                        {.direction = -left, .start = left * (-below - place)}};
  if (place < footing.width / 2 - QORFunctionEpsg()) std::swap(ways[0], ways[1]);
  const Trial here = Try(dimension, ways[0], part), there = Try(dimension, ways[1], part);
  const double detour = EffortOf(there) - EffortOf(here);
  // What only makes room stays on its side, but where it could be taken for the size of another.
  const bool makesRoom = IsCarried(dimension) && !hasLikes && !here.seemsToMeanOther;
  if (detour < -(makesRoom ? PastPart : QORFunctionEpsg())) std::swap(ways[0], ways[1]);
  if (makesRoom || std::abs(detour) > PastPart) ways.pop_back();
  for (const Way& way : std::exchange(ways, {})) {
    const double toEndOfPart = way.direction * left > 0 ? enclosing.to - place : place - enclosing.from;
    std::ranges::copy(WaysBetweenHoles(way, Cover(dimension), toEndOfPart, part), std::back_inserter(ways));
  }
  // With others on both sides, the width of a slot or tab stands on that itself.
  if (hasLikes) {
    AddWays(dimension, std::exchange(ways, {}), ways);
    AddWays(dimension, WaysOnFigure(dimension, footing, place, part), ways);
  }
  // Past the part it stays, even where no place is clear of other drawings.
  const QORMathVector2D start = ways[0].start;
  if (!QORIsNoLength(start.Norm())) MoveDrawing(dimension, start);
  for (Way& way : ways) way.start = way.start - start;
  const std::vector<Way> chains = WaysOntoChains(dimension, footing, surroundings);
  ways.insert(ways.begin(), chains.begin(), chains.end());
  return ways;
}

QORMathVector2D DirectionOff(const QORMathVector2D& toValue) {
  return toValue.Norm() > QORFunctionEpsg() ? toValue.Normalized() : QORMathVector2D(0, 1);
}

// A round one is measured on the side on which its line stands.
QORMathVector2D WayOffChamfer(const Feature& dimension) {
  const QORMathPoint2D measured = MannerOf(dimension).plane.To2D(DrawnFigureOf(dimension)->middle);
  return DirectionOff(dimension.Get(DrawingPosition) - measured);
}

// By a short step to either side of the line through the centre, else further out on that.
std::vector<Way> WaysOffRay(const QORMathVector2D& fromCentre) {
  constexpr double Short = 12;
  const QORMathVector2D off = DirectionOff(fromCentre), right = off.Turned(-QORPI / 2);
  return {{right, Short}, {-right, Short}, {off}};
}

bool SlideOffLines(Feature& dimension, PartInView part, OnPart onPart = OnPart::AtWorst) {
  const std::optional<QORMathPoint2D> centre = CentreOfLine(dimension);
  // What stands at the other end of its line swings round with it, and needs room there.
  if (centre && GroupOf(dimension, &HasPlaceBesideMaster).size() > 1) return false;
  const std::vector<Way> ways =
      centre ? WaysOffRay(dimension.Get(DrawingPosition) - *centre) : WaysAlongLine(dimension);
  part.concernsText = true;
  part.concernsLine = centre.has_value();
  return ways.empty() || StepOffLines(dimension, ways, part, onPart);
}

// A value on the outline of a hub may have room nearer to its keyway.
void StepOffOutline(Feature& dimension, const Footing& footing) {
  const QORMathVector2D left = LeftOf(footing.along);
  const bool isLeft = (FootOfValue(dimension) - MiddleOf(footing)) * left > 0;
  const Features group = GroupOf(dimension, &HasPlaceBesideMaster);
  ClearsNearby(group, {{isLeft ? -left : left, DistanceFromGeometry / 2}},
               PartsInView().UnderText(Cover(dimension)).WithoutOthers());
}

// However many sizes lie in each other, the next one goes outside them.
void StepOffSides(Feature& dimension, const Footing& footing) {
  constexpr double DepthOfStack = 4 * FarOff;
  const PartInView part(dimension);
  StepAside(dimension, WaysOffSides(dimension, footing, part), DepthOfStack, part);
  SlideOffLines(dimension, part);
  if (part.HasOthers()) StepOffOutline(dimension, footing);
}

// Where a value may stand round a centre: on all sides, but no nearer to that; or between the legs of an angle.
struct Sector {
  static Sector RoundCentre(const QORMathPoint2D& centre, const Feature& dimension) {
    const QORMathPoint2D value = dimension.Get(DrawingPosition);
    return {centre, DirectionOff(value - centre), QORPI, value.DistanceTo(centre)};
  }
  static Sector BetweenLegs(const Footing& arc, const Feature& dimension) {
    const bool isOpposite = arc.opening < QORPI / 2 && (dimension.Get(DrawingPosition) - arc.origin) * arc.along < 0;
    const QORMathVector2D extent = ExtentOfDrawing(dimension);
    const double nearest = extent.x / 2 / std::sin(std::min(arc.opening, QORPI / 2)) + extent.y;
    return {arc.origin, isOpposite ? -arc.along : arc.along, arc.opening * 0.75, nearest};
  }

  bool IsRound() const { return opening == QORPI; }

  QORMathPoint2D centre;
  QORMathVector2D middle;
  double opening;       // half of it
  double nearest;       // to the centre
  int directions = 24;  // all round
};

// Those first that are nearest to where the value is, with the shortest lines.
Points2D PlacesIn(const Sector& sector, const QORMathPoint2D& value, double furthest) {
  const double distance = value.DistanceTo(sector.centre);
  const QORMathVector2D off = DirectionOff(value - sector.centre);
  Points2D places;
  for (double further = 0; further <= furthest; further += std::max(4.0, further / 4))
    for (int each = 0; each < sector.directions; ++each) {
      const QORMathVector2D direction = off.Turned(-2 * QORPI * each / sector.directions);
      if (std::abs(sector.middle.GetAngleTo(direction)) > sector.opening + QORFunctionEpsg()) continue;
      places.push_back(sector.centre + direction * (distance + further));
      if (further > 0 && distance - further >= sector.nearest)
        places.push_back(sector.centre + direction * (distance - further));
    }
  std::ranges::stable_sort(places, {}, [&](const QORMathPoint2D& place) {
    return place.DistanceTo(value) + std::abs(place.DistanceTo(sector.centre) - distance);
  });
  return places;
}

// To the nearest of the places that disturb least. Further off it goes only where lines would run along others or, with
// the longer arc of an angle, through texts.
Disturbance GoRound(Feature& dimension, const Sector& sector, const PartInView& part, const Features& leftOut = {}) {
  const QORMathPoint2D value = dimension.Get(DrawingPosition);
  const Features group = GroupOf(dimension, &HasPlaceBesideMaster);
  const auto moveTo = [&](const QORMathPoint2D& place) {
    MoveGroup(group, place - dimension.Get(DrawingPosition));
    MoveGroup(group, WayOffEnds(dimension));
  };
  QORMathPoint2D best = value;
  Disturbance least = DisturbanceOf(group, part, leftOut);
  // No step leads out of a crowd, but there may be room on another side.
  const double furthest = CoversNear(dimension, CoverNow(dimension)) ? FarOff : 0;
  const Contact worstNearby = sector.IsRound() ? Contact::Line : Contact::LineNearText;
  for (const QORMathPoint2D& place : PlacesIn(sector, value, furthest)) {
    const bool isFarOff = place.DistanceTo(sector.centre) > value.DistanceTo(sector.centre) + Nearby;
    if (isFarOff && least.contact < worstNearby) continue;
    if (least == Disturbance()) break;
    moveTo(place);
    const Disturbance found = DisturbanceOf(group, part, leftOut, least);
    if (found < least) std::tie(least, best) = std::pair(found, place);
  }
  moveTo(best);
  return least;
}

// A text in the centre may bar all places round that, and makes room then.
void GoRoundWithRoomMade(Feature& dimension, const Sector& sector, const PartInView& part,
                         const QORMathPoint2D& value) {
  const Features group = GroupOf(dimension, &HasPlaceBesideMaster);
  const Disturbance before = DisturbanceOf(group, part);
  QORAttempt attempt;
  MoveGroup(group, value - dimension.Get(DrawingPosition));
  GoRound(dimension, sector, part, ThatCanGiveWayTo(dimension, sector.centre, value.DistanceTo(sector.centre)));
  MoveOthersAside(dimension);
  if (DisturbanceOf(group, part) < before) attempt.KeepIf(S_OK);
}

// What gives way to its extension lines anyway bars no place.
void GoWhereOthersMakeRoom(Feature& dimension, const Sector& sector, const PartInView& part,
                           const QORMathPoint2D& value) {
  const Features others = OnExtensionLinesOf(dimension);
  if (others.empty()) return;
  const Features group = GroupOf(dimension, &HasPlaceBesideMaster);
  QORAttempt attempt;
  MoveGroup(group, value - dimension.Get(DrawingPosition));
  GoRound(dimension, sector, part, others);
  const Disturbance left = DisturbanceOf(group, part, OnExtensionLinesOf(dimension));
  attempt.KeepIf(OkIf(left.contact < Contact::Line));
}

// Lines through one centre would lie on each other, so it goes round that: by a short step, else to the best place. If
// all directions are taken, there may be room between them.
void StepRound(Feature& dimension, const Sector& sector) {
  const QORMathPoint2D value = dimension.Get(DrawingPosition);
  const Features group = GroupOf(dimension, &HasPlaceBesideMaster);
  const PartInView part(dimension);
  std::vector<Way> shortSteps = WaysOffRay(value - sector.centre);
  shortSteps.pop_back();
  if (sector.IsRound() && ClearsNearby(group, shortSteps, part)) return;
  if (GoRound(dimension, sector, part).contact < Contact::Line)
    return GoWhereOthersMakeRoom(dimension, sector, part, value);
  GoRoundWithRoomMade(dimension, sector, part, value);
  if (DisturbanceOf(group, part).contact < Contact::Line) return;
  Sector finer = sector;
  finer.directions *= 2;
  GoRound(dimension, finer, part);
}

// Seen from the side, the line of what is round stays on that.
std::vector<Way> WaysOnFace(const Feature& dimension, const Footing& footing) {
  const QORMathVector2D axis = LeftOf(footing.along), fromCorner = dimension.Get(DrawingPosition) - footing.origin;
  const bool isBack = fromCorner * footing.along < footing.length / 2 - QORFunctionEpsg();
  const double place = fromCorner * axis;
  const Extent room = RoomOnWall(dimension, axis).value_or(Extent{-place, footing.width - place});
  return {{isBack ? -footing.along : footing.along}, {axis, room.to}, {-axis, -room.from}};
}

// With extension lines, so far past the face.
Way WayPastFace(Feature& dimension, const Footing& footing, const QORMathVector2D& axis, double distance) {
  const QORMathPoint2D position = dimension.Get(DrawingPosition);
  MoveDrawing(dimension, MiddleOf(footing) + axis * (footing.width / 2 + distance) - FootOfValue(dimension));
  StepOffEnds(dimension);
  const Way way{.direction = axis, .start = dimension.Get(DrawingPosition) - position};
  MoveDrawing(dimension, -way.start);
  return way;
}

// Past the end of the part where that is near.
std::vector<Way> WaysOffFace(Feature& dimension, const Footing& footing) {
  const Extent obstructed = SurroundingsOf(dimension, footing).withNeighbours;
  const QORMathVector2D left = LeftOf(footing.along);
  std::vector<Way> ways;
  for (const auto& [axis, toEnd] : {std::pair(left, obstructed.to - footing.width), {-left, -obstructed.from}})
    if (toEnd <= DistanceFromGeometry / 2)
      ways.push_back(WayPastFace(dimension, footing, axis, toEnd + DistanceFromGeometry));
  return ways;
}

bool HasMaterialBeside(const Feature& dimension, const QORMathVector2D& way) {
  const QORMathPlane plane = MannerOf(dimension).plane;
  const QORMathPoint beside = FigureOf(dimension)->from + plane.To3D(way);
  PartsInPlace parts = PartsMeasuredBy(dimension);
  for (const PlacedPart& part : PartsNear({beside, plane.GetNormal()}, 0, parts)) parts.insert(part.place);
  return std::ranges::any_of(parts, [&](const PartInPlace& part) {
    return part.first && HaveMaterialAt(BodiesIn(*part.first), PlacementOf(part.second).Inverse() * beside);
  });
}

// Its line can't be told from a longer edge of the part. It leaves that on the side where its extension lines run
// outside all parts.
void LeaveEdge(Feature& dimension, const Footing& footing, const PartInView& part) {
  const Segment2D line = Cover(dimension).line;
  const auto hidesLine = [&](const Segment2D& edge) {
    return QORIsNoLength(edge.DistanceTo(line.from)) && QORIsNoLength(edge.DistanceTo(line.to)) &&
           edge.Length() > line.Length() + QORFunctionEpsg();
  };
  if (std::ranges::none_of(part.edges, hidesLine)) return;
  const QORMathVector2D left = LeftOf(footing.along);
  for (const QORMathVector2D& axis : {left, -left})
    if (!HasMaterialBeside(dimension, axis))
      return void(StepAside(dimension, {WayPastFace(dimension, footing, axis, DistanceFromGeometry)}, FarOff, part));
}

void StepAsideOnFace(Feature& dimension, const Footing& footing) {
  const Features group = GroupOf(dimension, &HasPlaceBesideMaster);
  MoveGroup(group, WayIntoSight(dimension, FootOfValue(dimension)));
  std::vector<Way> ways = WaysOnFace(dimension, footing);
  const Footing level = footing.ReadLike({.along = {1, 0}});
  for (const auto& others : {WaysOffFace(dimension, level), WaysAlongLine(dimension)})
    ways.insert(ways.end(), others.begin(), others.end());
  const PartInView part(dimension);
  if (!ClearsNearby(group, ways, part)) StepAside(dimension, ways, FarOff, part);
  LeaveEdge(dimension, level, part);
}

// From the vertex towards the faces of an edge. Their angle is as large on the other side, where nothing lies between
// its lines. Where both faces end far before they would meet, it stands in between.
double PlaceOfAngleAtEdge(const QORMathPoint& vertex, const MeasuredElements& faces, const QORMathPlane& plane) {
  double gap = QORMathInfinite;
  for (const MeasuredElement& each : faces) {
    const QORMathVector along = plane.To3D(plane.To2D(each.shape.Centre() - vertex)).Normalized();
    gap = std::min(gap, ExtentAlong(each.shape, {vertex, along}).from);
  }
  return gap > 3 * DistanceFromGeometry ? gap - DistanceFromGeometry : -2 * DistanceFromGeometry;
}

}  // namespace

QORMathPoint2D PlaceBesideFigure(const Feature& dimension, const DimensionFigure& figure) {
  const QORMathPlane plane = MannerOf(dimension).plane;
  const Measure measure = MeasureOf(dimension);
  const auto offMiddle = [&](const QORMathVector& outward) {
    const QORMathVector2D seen = plane.To2D(outward);
    const bool isSeen = seen.Norm() > QORFunctionEpsg();
    return plane.To2D(figure.middle) + (isSeen ? seen.Normalized() : QORMathVector2D(1, 0)) * DistanceFromGeometry;
  };
  const MeasuredElements elements = *MeasuredElementsOf(EndsOf(dimension));
  const Shape& measured = elements.front().shape;
  if (figure.vertex) {
    const QORMathVector inside = figure.middle - *figure.vertex;
    const auto isMaterial = [&](const MeasuredElement& each) {
      const bool isWall = each.shape.Is(Shape::Kind::Plane) || each.shape.Is(Shape::Kind::Cone);
      return isWall && inside * each.shape.OutwardAt(*figure.vertex) < -QORGetDefaultTolerance().distance;
    };
    if (measure == Measure::Angle && figure.value < QORPI && std::ranges::all_of(elements, isMaterial))
      return plane.To2D(*figure.vertex + inside.Normalized() * PlaceOfAngleAtEdge(*figure.vertex, elements, plane));
    return offMiddle(inside);
  }
  if (measure == Measure::Chamfer) return offMiddle(measured.OutwardAt(figure.middle));
  // In the line of a fillet's radius, on the side without material.
  if (measure == Measure::Radius && !measured.IsClosed())
    return plane.To2D(figure.to + measured.OutwardAt(figure.to) * DistanceFromGeometry);
  const std::optional<Footing> found = FootingOfFigure(dimension);
  if (!found) return offMiddle(plane.GetSecondDirection());

  const Footing footing = found->ReadLike({.along = {1, 0}});
  const QORMathPoint2D middle = MiddleOf(footing);
  if (footing.along.Norm() == 0) return middle + QORMathVector2D(0, footing.length + DistanceFromGeometry);
  if (IsSizeOfRound(dimension)) {
    const QORMathPoint2D beside = middle + footing.along * (footing.length / 2 + DistanceFromGeometry);
    return beside + WayIntoSight(dimension, beside);
  }
  return middle + LeftOf(footing.along) * (footing.width / 2 + DistanceFromGeometry);
}

void StepFurtherOff(Feature& dimension) {
  StepOffEnds(dimension);
  if (const std::optional<QORMathPoint2D> centre = CentreOfLine(dimension))
    return StepRound(dimension, Sector::RoundCentre(*centre, dimension));
  const std::optional<Footing> footing = FootingOfFigure(dimension);
  if (!footing) return;
  if (!HasExtensionLines(dimension))
    StepAsideOnFace(dimension, *footing);
  else if (footing->opening > 0)
    StepRound(dimension, Sector::BetweenLegs(*footing, dimension));
  else if (MeasureOf(dimension) == Measure::Chamfer)
    StepAside(dimension, {{WayOffChamfer(dimension)}}, FarOff, PartInView(dimension));
  else
    StepOffSides(dimension, footing->ReadLike({.along = {1, 0}}));
}

std::vector<QORMathVector2D> WaysOntoChains(const Feature& dimension) {
  const std::optional<Footing> footing = HasExtensionLines(dimension) ? FootingOfFigure(dimension) : std::nullopt;
  if (!footing || footing->opening > 0 || MeasureOf(dimension) == Measure::Chamfer) return {};
  const Footing level = footing->ReadLike({.along = {1, 0}});
  std::vector<QORMathVector2D> ways;
  for (const Way& way : WaysOntoChains(dimension, level, SurroundingsOf(dimension, level))) ways.push_back(way.start);
  return ways;
}

bool SlideOffLines(Feature& dimension, OnPart onPart) {
  return SlideOffLines(dimension, PartInView(dimension), onPart);
}

void SlideOffArrows(Feature& dimension) {
  const std::optional<Footing> footing = FootingOfFigure(dimension);
  if (!footing || CentreOfLine(dimension) || IsPutByHand(dimension) || PointingAtLineOf(dimension).empty()) return;
  const QORMathVector2D axis = LeftOf(footing->along);
  const double place = (dimension.Get(DrawingPosition) - footing->origin) * axis;
  const Extent room = RoomOnWall(dimension, axis).value_or(Extent{-place, footing->width - place});
  const Features group = GroupOf(dimension, &HasPlaceBesideMaster);
  for (const double distance : {5.5, 4.0, 3.0, 2.0})
    for (const double step : {distance, -distance}) {
      if (std::min(step - room.from, room.to - step) < distance / 2) continue;
      QORAttempt attempt;
      MoveGroup(group, axis * step);
      if (!PointingAtLineOf(dimension).empty() || CoversText(dimension)) continue;
      PutHere(dimension);
      return void(attempt.KeepIf(S_OK));
    }
}

bool ChangeEnds(Feature& dimension) {
  const std::vector<Way> ways = WaysAlongLine(dimension);
  const auto toOtherEnd = std::ranges::find_if(ways, [](const Way& way) { return way.start.Norm() > 0; });
  if (toOtherEnd == ways.end()) return false;
  PartInView part(dimension);
  part.edges.clear();
  return StepOffLines(dimension, {*toOtherEnd}, part);
}

void PutBesideFigure(Feature& dimension) {
  const std::optional<DimensionFigure> figure = FigureOf(dimension);
  if (!figure) return;
  MoveDrawing(dimension, PlaceBesideFigure(dimension, *figure) - FootOfValue(dimension));
  StepOffEnds(dimension);
  PutHere(dimension);
}

}  // namespace host
