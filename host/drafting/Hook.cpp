#include "drafting/Hook.h"

#include <algorithm>
#include <cmath>

#include "drafting/BetterPlace.h"
#include "drafting/Crowding.h"
#include "drafting/Detour.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLineUp.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/ShowerKeys.h"
#include "drafting/Stand.h"
#include "drafting/Standoff.h"
#include "drafting/SymbolOnSurface.h"
#include "drafting/TargetOfLink.h"
#include "drafting/TextStore.h"
#include "ttrs/TTRSGeometry.h"

namespace host {
namespace {

// Then the material lies on the other side of its hook.
bool ShowsWayOff(const Feature& drawing) {
  const Feature* link = GuidingLinkOf(drawing);
  if (!link || MasterBehind(*link)) return false;
  const QORMathVector outward = TargetOfLink(*link).Held().outward;
  return PlaneOfDrawing(drawing).To2D(outward).Norm() > QORFunctionEpsg();
}

// The outward side or, for what lies behind its hook, the other one.
QORMathVector2D WayToStand(const Feature& drawing, const QORMathVector2D& outward) {
  const std::optional<QORMathPoint2D> hook = HookOf(drawing);
  return outward.Normalized() * (hook && LiesBehind(drawing, *hook, outward) ? -1 : 1);
}

bool EndsOnStraightOutline(const Feature& link) {
  const TargetOfLink target(link);
  return !target.CentreSeenAt(target.Held());
}

// Whether its arrow would do so if the drawing went that way: it would be read as that of what lies behind the outline.
// From a text over the material, it doesn't run along the outline either.
bool ComesThroughMaterial(const Feature& drawing, const QORMathVector2D& way, const QORMathPoint2D& hook,
                          const QORMathVector2D& side) {
  const QORMathPoint2D tail = PointAtLocation(drawing, NearestLocation(drawing, hook - way));
  const double ahead = (tail + way - hook) * side, textAhead = (MiddleOf(drawing) + way - hook) * side;
  return ahead < -QORFunctionEpsg() || (ahead < QORFunctionEpsg() && textAhead < -QORFunctionEpsg());
}

}  // namespace

std::optional<QORMathPoint2D> HookOf(const Feature& drawing) {
  if (drawing.Is(DimensionDrawingType)) return std::nullopt;
  if (StandsInLine(drawing)) return HeldPointOf(*OwnLinkToMaster(drawing));
  const auto leaders = drawing.Items(LeadersOf);
  if (!leaders.empty()) return leaders.front()->Get(LeaderPoints).front();
  const Feature* link = OwnLinkToMaster(drawing) ? nullptr : LinkOf(drawing, PositionLinkType);
  return link ? std::optional(HeldPointOf(*link)) : std::nullopt;
}

const Feature* GuidingLinkOf(const Feature& drawing) {
  for (const Feature* leader : drawing.Items(LeadersOf))
    if (const Feature* link = LinkOf(*leader); link && LinkResolves(*link)) return link;
  const Feature* own = LinkOf(drawing, PositionLinkType);
  return own && LinkResolves(*own) ? own : nullptr;
}

bool HasLostHold(const Feature& drawing) {
  if (drawing.Is(DimensionDrawingType)) return !FigureOf(drawing);
  return !AllLinksOf(drawing).empty() && !GuidingLinkOf(drawing);
}

const Feature* AngleLinkOf(const Feature& drawing) {
  const Feature* link = LinkOf(drawing, OrientationLinkType);
  const bool isLifted = link && drawing.Is(RoughnessDrawingType) && !MasterBehind(*link) && !StandsOnTarget(*link);
  return isLifted ? nullptr : link;
}

QORMathVector2D WaySeenIn(const QORMathPlane& plane, const QORMathVector& outward) {
  const QORMathVector2D seen = plane.To2D(outward);
  return seen.Norm() > QORFunctionEpsg() ? seen.Normalized() : QORMathVector2D(0, 1);
}

QORMathVector2D WayOffTarget(const Feature& link) {
  const TargetOfLink target(link);
  return target.Resolves() ? target.WayOff(target.Held()) : QORMathVector2D(0, 1);
}

QORMathVector2D WayOffSupport(const Feature& drawing, const QORMathPoint2D& point) {
  const Feature* annotation = ShownBy(drawing);
  const Features supports = annotation ? annotation->Get(shower::Supports) : Features();
  const std::vector<Shape> shapes = supports.empty() ? std::vector<Shape>() : ShapesOf(*supports.front());
  const QORMathPlane plane = PlaneOfDrawing(drawing);
  const Shape* shape = NearestOf(shapes, plane.To3D(point));
  return shape ? WaySeenIn(plane, shape->OutwardAt(shape->NearestWithin(plane.To3D(point)))) : QORMathVector2D();
}

std::vector<Way> WaysFromStraightOff(const Feature& drawing) {
  const Feature* link = GuidingLinkOf(drawing);
  const std::optional<QORMathPoint2D> hook = HookOf(drawing);
  if (!link || !hook || StandsInLine(drawing) || StandsOnTarget(*link)) return {};
  const QORMathVector2D off = WayToStand(drawing, WayOffTarget(*link));
  const QORMathVector2D toStand = StandingPointOf(drawing, off) - *hook;
  std::vector<Way> ways = WaysBeside(off);
  for (Way& way : ways) way.start = off * (toStand * off) - toStand;
  return ways;
}

std::vector<Way> WaysSquareOff(const Feature& drawing) {
  constexpr double Closest = 6;
  const Feature* link = GuidingLinkOf(drawing);
  if (!link || link->Get(SquareWay).Norm() == 0 || IsPutByHand(drawing)) return {};
  const QORMathPoint2D hook = HeldPointOf(*link);
  const QORMathVector2D off = WayToStand(drawing, link->Get(SquareWay)), across = off.Turned(QORPI / 2);
  std::vector<Way> ways;
  for (int location = 1; location <= LocationsRoundBox; location += 2) {  // its corners and the middles of its sides
    const QORMathVector2D toHook = hook - PointAtLocation(drawing, location);
    const QORMathVector2D start = across * (toHook * across) + off * std::max(Closest + toHook * off, 0.0);
    if (NearestLocation(drawing, hook - start) == location) ways.push_back({.direction = off, .start = start});
  }
  std::ranges::stable_sort(ways, {}, [](const Way& way) { return way.start.Norm(); });
  return ways;
}

bool LeadsStraight(const Feature& drawing) {
  const Feature* link = GuidingLinkOf(drawing);
  return !link || !IsOfLeader(*link) || !(link->Get(PointsAslant) || IsBentToBeSquare(*link->Father()));
}

std::vector<Way> WaysAroundHook(const Feature& drawing, const QORMathVector2D& outward) {
  const std::optional<QORMathPoint2D> hook = HookOf(drawing);
  const QORMathVector2D off = WayToStand(drawing, outward);
  std::vector<Way> ways = WaysBeside(off);
  if (hook && !ShowsWayOff(drawing))
    ways.push_back({.direction = -off, .start = off * (2 * ((*hook - StandingPointOf(drawing, off)) * off))});
  return ways;
}

QORMathVector2D SideOfHook(const Feature& drawing) {
  const std::optional<QORMathPoint2D> hook = HookOf(drawing);
  if (!hook) return {};
  if (StandsInLine(drawing)) return *hook - DimensionLineOf(*MasterBehind(*OwnLinkToMaster(drawing)))[1];
  return ShowsWayOff(drawing) ? WayToStand(drawing, WayOffTarget(*GuidingLinkOf(drawing))) : QORMathVector2D();
}

Features AtEndOfLine(const Feature& size, const QORMathVector2D& side) {
  Features others = DrawingsLinkedTo(*ShownBy(size));
  std::erase_if(others, [&](const Feature* each) { return !StandsInLine(*each) || SideOfHook(*each) * side <= 0; });
  return others;
}

std::vector<Way> WaysAllRound(const Feature& drawing) {
  constexpr int Directions = 24;
  constexpr double Closest = 10, Step = 5, Furthest = 60;
  const std::optional<QORMathPoint2D> hook = HookOf(drawing);
  if (!hook || StandsOnSurface(drawing)) return {};
  const QORMathVector2D side = SideOfHook(drawing);
  const bool isStraight = ShowsWayOff(drawing) && EndsOnStraightOutline(*GuidingLinkOf(drawing));
  const auto leadsThroughMaterial = [&](const QORMathVector2D& way) {
    return isStraight && ComesThroughMaterial(drawing, way, *hook, side);
  };
  std::vector<Way> ways;
  for (double distance = Closest; distance <= Furthest; distance += Step)
    for (int each = 0; each < Directions; ++each) {
      const QORMathVector2D off = QORMathVector2D(0, 1).Turned(-2 * QORPI * each / Directions);
      const QORMathVector2D start = *hook + off * distance - StandingPointOf(drawing, off);
      if (off * side >= -QORFunctionEpsg() && !leadsThroughMaterial(start)) ways.push_back({off, 0, start});
    }
  return ways;
}

double SlantToLine(const Feature& drawing) {
  const Features leaders = drawing.Get(LeadersOf);
  if (leaders.empty()) return 1;
  const auto [end, next] = FirstStretchOf(*leaders.front());
  const QORMathVector2D along = AlongLineOf(*MasterBehind(*OwnLinkToMaster(drawing)));
  return std::abs((next - end).Normalized() * along.Turned(QORPI / 2));
}

bool PointsAlongLine(const Feature& drawing) {
  constexpr double BarelySeen = 0.05;
  return SlantToLine(drawing) < BarelySeen;
}

std::vector<Way> WaysThatStayInLine(const Feature& drawing) {
  const Feature& link = *OwnLinkToMaster(drawing);
  const QORMathVector2D along = AlongLineOf(*MasterBehind(link)), reading = DirectionOfDrawing(drawing);
  const QORMathVector2D toMiddle = MiddleOf(drawing) - HeldPointOf(link);
  const QORMathVector2D outward = toMiddle * along < 0 ? -along : along;
  std::vector<Way> ways{{outward}};
  const QORMathVector2D up = reading.Turned(QORPI / 2);
  if (QORIsNoLength(along * up)) ways.push_back({.direction = outward, .start = up * (-2 * (toMiddle * up))});
  if (!QORIsNoLength(along * reading)) return ways;
  // On the other side of the line it stands as near to that as it can, at most as far off as here.
  const double aside = toMiddle * reading, distance = std::abs(aside);
  const double nearest = std::min(distance, ExtentOfDrawing(drawing).x / 2);
  const QORMathVector2D across = reading * std::copysign(1, -aside);
  const Way toOtherSide[] = {{.direction = across, .room = distance - nearest, .start = across * (distance + nearest)},
                             {.direction = outward, .start = across * (2 * distance)}};
  ways.insert(ways.begin(), std::begin(toOtherSide), std::end(toOtherSide));
  return ways;
}

Way WayFromOtherEnd(const Feature& drawing) {
  constexpr double Distance = 10;
  const QORMathVector2D outward = -WaysThatStayInLine(drawing).back().direction;
  const QORMathPoint2D start = StartOfExtension(*MasterBehind(*OwnLinkToMaster(drawing)), outward);
  return {.direction = outward, .start = start + outward * Distance - StandingPointOf(drawing, outward)};
}

std::vector<Way> WaysInLine(const Feature& drawing) {
  std::vector<Way> ways = WaysThatStayInLine(drawing);
  const std::vector<Way> furtherOff = WaysFurtherOff(ways.back().direction);
  ways.insert(ways.end(), furtherOff.begin() + 1, furtherOff.end());
  return ways;
}

std::vector<Way> WaysOnLink(const Feature& drawing) {
  const Feature* link = GuidingLinkOf(drawing);
  if (!link) return {};
  return StandsInLine(drawing) ? WaysInLine(drawing) : WaysAroundHook(drawing, WayOffTarget(*link));
}

bool StepAsideOnLink(Feature& drawing) {
  const Feature* link = GuidingLinkOf(drawing);
  if (!link) return false;
  if (StandsOnTarget(*link)) return SlidesAside(drawing, *link, WayOffTarget(*link));
  StepAside(drawing, WaysOnLink(drawing), 2 * Nearby);
  FindBetterPlace(drawing, true);
  return true;
}

void GiveWayOnLink(Feature& drawing) {
  const QORMathPoint2D position = drawing.Get(DrawingPosition);
  const bool wasOnSurface = StandsOnSurface(drawing);
  if (StepAsideOnLink(drawing))
    NoteDetour(drawing, drawing.Get(DrawingPosition) - position);
  else if (wasOnSurface && !StandsOnSurface(drawing))
    NoteLifted(drawing);
}

}  // namespace host
