#include "drafting/SizeRoundCentre.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "drafting/Covering.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/FrameStore.h"
#include "drafting/InTheWay.h"
#include "drafting/Masters.h"
#include "drafting/ValueOnLine.h"
#include "model/Attempt.h"

namespace host {
namespace {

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

// It would be read as about this size.
bool HasFrameBeside(const Feature& size) {
  const Cover own(size);
  const auto isBeside = [&](const Cover* other) {
    return other->drawing->Is(FrameDrawingType) && !IsOrHangsOn(*other->drawing, size) &&
           ReadsWithSize(other->text, own);
  };
  const auto near = CoversIn(WithMargin(own.whole, ReadTogether), size);
  return near && std::ranges::any_of(*near, isBeside);
}

// To the nearest of the places that disturb least. Further off it goes only where lines would run along others or, with
// the longer arc of an angle, through texts.
Disturbance GoRound(Feature& dimension, const Sector& sector, const PartInView& part, const Features& leftOut = {}) {
  const QORMathPoint2D value = dimension.Get(DrawingPosition);
  const Features all = GroupOf(dimension, &HasPlaceBesideMaster);
  // Where dozens hang on it, a few tell how good a place is for them, and the others follow to the best.
  constexpr std::size_t MostJudged = 8;
  const Features group(all.begin(), all.begin() + std::min(all.size(), MostJudged));
  const TextsStay textsStay(group);
  const auto moveTo = [&](const QORMathPoint2D& place) {
    MoveDrawing(dimension, place - dimension.Get(DrawingPosition));
    MoveGroup(group, WayOffEnds(dimension));
  };
  // Of places that disturb alike, best one without a frame beside it.
  const auto judgePlace = [&](const Disturbance& enough) {
    const Disturbance found = DisturbanceOf(group, part, leftOut, enough);
    return std::pair(found, sector.IsRound() && found < enough && HasFrameBeside(dimension));
  };
  QORMathPoint2D best = value;
  auto least = judgePlace(WorstDisturbance);
  // No step leads out of a crowd, but there may be room on another side.
  const double furthest = CoversNear(dimension, CoverNow(dimension)) ? FarOff : 0;
  // The value may have stood within the circle.
  const double outline =
      std::max(value.DistanceTo(sector.centre), DimensionLineOf(dimension).back().DistanceTo(sector.centre));
  const Contact worstNearby = sector.IsRound() ? Contact::Line : Contact::LineNearText;
  for (const QORMathPoint2D& place : PlacesIn(sector, value, furthest)) {
    const bool isFarOff = place.DistanceTo(sector.centre) > outline + Nearby;
    if (isFarOff && least.first.contact < worstNearby) continue;
    if (least == std::pair(Disturbance(), false)) break;
    moveTo(place);
    const auto found = judgePlace(least.second ? WorstDisturbance : least.first);
    if (found < least) std::tie(least, best) = std::pair(found, place);
  }
  moveTo(best);
  MoveGroup(all, {});
  return least.first;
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
  if (sector.IsRound() && ClearsNearby(group, shortSteps, part) && !HasFrameBeside(dimension)) return;
  if (GoRound(dimension, sector, part).contact < Contact::Line)
    return GoWhereOthersMakeRoom(dimension, sector, part, value);
  GoRoundWithRoomMade(dimension, sector, part, value);
  if (DisturbanceOf(group, part).contact < Contact::Line) return;
  Sector finer = sector;
  finer.directions *= 2;
  GoRound(dimension, finer, part);
}

}  // namespace

QORMathVector2D DirectionOff(const QORMathVector2D& fromCentre) {
  return fromCentre.Norm() > QORFunctionEpsg() ? fromCentre.Normalized() : QORMathVector2D(0, 1);
}

std::vector<Way> WaysOffRay(const QORMathVector2D& fromCentre) {
  constexpr double Short = 12;
  const QORMathVector2D off = DirectionOff(fromCentre), right = off.Turned(-QORPI / 2);
  return {{right, Short}, {-right, Short}, {off}};
}

void StepRound(Feature& dimension, const QORMathPoint2D& centre) {
  StepRound(dimension, Sector::RoundCentre(centre, dimension));
}

void StepBetweenLegs(Feature& dimension, const Footing& arc) {
  StepRound(dimension, Sector::BetweenLegs(arc, dimension));
}

}  // namespace host
