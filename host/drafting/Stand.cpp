/*
 * Keeps a drawing beside the point on which it hangs while that point moves and its surroundings
 * turn. A `Stand` is made before the change and measures the drawing with its group as a block off
 * the point. `Take` comes once the drawing has its new direction: it turns the given place and
 * fits the block to that. Each turn starts from the stored given place, not from the fitted one,
 * so shifts made in fitting don't add up.
 */
#include "drafting/Stand.h"

#include <algorithm>
#include <utility>

#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/SymbolOnSurface.h"

namespace host {
namespace {

Turn ReadingOf(const Feature& drawing) {
  const QORMathVector2D along = DirectionOfDrawing(drawing);
  return {along, along.Turned(QORPI / 2)};
}

// Round a box, clockwise, by quarters; seen from behind, the other way.
class TurnOfBox {
public:
  // From its own directions to those in which it is read now.
  TurnOfBox(const Turn& own, const Turn& reading) : isOver_(own.IsOver()) {
    const QORMathVector2D right = isOver_ ? -own.right : own.right;
    // The epsilon settles ties: quotients of 0.5 and -0.5 would round to 1 and -1, but so become 1
    // and 0, a step the same way.
    quarters_ = static_cast<int>(std::lround(reading.right.GetAngleTo(right) / (-QORPI / 2) + QORFunctionEpsg()));
  }

  int operator()(int location) const { return AsLocation(Mirrored(location - 1) + quarters_ * Quarter); }
  // Undoes the call above: the quarters come off first, then the mirroring, which is its own
  // inverse.
  int Back(int location) const { return AsLocation(Mirrored(location - 1 - quarters_ * Quarter)); }

private:
  static constexpr int Quarter = LocationsRoundBox / 4;
  // A negative number leaves a negative remainder, hence the second one: -1 step gives the last
  // location, not 0.
  static int AsLocation(int steps) { return (steps % LocationsRoundBox + LocationsRoundBox) % LocationsRoundBox + 1; }
  // Steps count from the upper left corner; their mirror images the other way, from the upper right one.
  int Mirrored(int steps) const { return isOver_ ? Quarter - steps : steps; }

  bool isOver_;
  int quarters_;
};

}  // namespace

QORMathVector2D Stand::Block::At(const QORMathVector2D& mark) const {
  return toPosition + reading({std::lerp(from.x, to.x, mark.x), std::lerp(from.y, to.y, mark.y)});
}

// Distance from the point to the box, 0 when the point lies within. A point at (-3, -4) from a box
// that begins at (0, 0) gives 5.
double Stand::Block::Gap() const {
  const QORMathVector2D point(-(toPosition * reading.right), -(toPosition * reading.up));
  return std::hypot(std::max({from.x - point.x, point.x - to.x, 0.0}),
                    std::max({from.y - point.y, point.y - to.y, 0.0}));
}

void Stand::Block::Surround(const Feature& drawing, const Features& members) {
  for (const Feature* member : members)
    for (const QORMathPoint2D& corner : BoxOfDrawing(*member)) {
      const QORMathVector2D way = corner - drawing.Get(DrawingPosition);
      const QORMathVector2D place(way * reading.right, way * reading.up);
      from = {std::min(from.x, place.x), std::min(from.y, place.y)};
      to = {std::max(to.x, place.x), std::max(to.y, place.y)};
    }
}

Stand::Stand(Feature& drawing, const QORMathPoint2D& hook)
    : drawing_(drawing),
      hook_(hook),
      block_{drawing.Get(DrawingPosition) - hook, ReadingOf(drawing)},
      isFromBehind_(drawing.Get(ReadFromBehind)),
      given_(drawing.Get(PlaceGiven)) {
  Block row = block_;
  row.Surround(drawing, GroupOf(drawing, &IsReadWithMaster));
  endsOfRow_ = row.from.x + row.to.x;
  block_.Surround(drawing, GroupOf(drawing, &IsOneWithMaster));
  // A position other than the one last taken means that the drawing has been moved since, so its
  // present place becomes the given one.
  if (!drawing.Find(PlaceGiven) || (block_.toPosition - given_.taken).Norm() > QORFunctionEpsg())
    given_ = {block_.toPosition, block_.reading, block_.toPosition};
}

void Stand::Take(const QORMathPoint2D& hook, const Turn& turn) const {
  GivenPlace place = given_;
  place.toPosition = turn(place.toPosition);
  place.reading = {turn(place.reading.right), turn(place.reading.up)};

  // Seen from behind, what is stacked with a row lies to the other side of that.
  const auto mirrored = [&](Block block) {
    // Mirrors about the middle of the row: with a row from 0 to 30 `endsOfRow_` is 30, and a block
    // from 0 to 50 then reaches from -20 to 30.
    block.from.x = endsOfRow_ - std::exchange(block.to.x, endsOfRow_ - block.from.x);
    return block;
  };
  Block now = drawing_.Get(ReadFromBehind) != isFromBehind_ ? mirrored(block_) : block_;
  now.reading = ReadingOf(drawing_);
  // If `now` is mirrored already, the second mirroring restores the extent as measured.
  Block given = place.reading.IsOver() ? mirrored(now) : now;
  given.toPosition = place.toPosition;
  given.reading = place.reading;
  // A symbol on a surface stays on its point of that.
  place.taken = StandsOnSurface(drawing_) ? place.toPosition
                : StandsInLine(drawing_)  ? PutInLineLike(given, now).toPosition
                                          : PutLike(given, now).toPosition;
  drawing_.Set(DrawingPosition, hook + place.taken);
  drawing_.Set(PlaceGiven, place);
  const TurnOfBox before(given_.reading, block_.reading), after(place.reading, now.reading);
  CarryLeaders(drawing_, [&](const QORMathPoint2D& point) { return hook + turn(point - hook_); });
  // An anchor location is led back through the old turn, then on through the new one; 0 means none
  // is chosen and stays.
  for (Feature* leader : AllLeadersOf(drawing_))
    if (const int chosen = leader->Get(LeaderAnchorLocation))
      leader->Set(LeaderAnchorLocation, after(before.Back(chosen)));
}

QORMathPoint2D Stand::Pivot() const { return drawing_.Get(DrawingPosition) + ToPivot(); }

void Stand::PutPivotAt(const QORMathPoint2D& point) const { drawing_.Set(DrawingPosition, point - ToPivot()); }

QORMathVector2D Stand::ToPivot() const {
  // Follows the present direction, so `Pivot` is to be asked before the drawing turns and
  // `PutPivotAt` called after.
  return DirectionOfDrawing(drawing_) * (drawing_.Get(ReadFromBehind) ? endsOfRow_ : 0);
}

Stand::Block Stand::PutLike(const Block& given, Block block) {
  constexpr QORMathVector2D Marks[] = {{0, 0}, {1, 0}, {0, 1}, {1, 1}, {0.5, 0}, {0, 0.5}, {1, 0.5}, {0.5, 1}};
  constexpr QORMathVector2D Middle(0.5, 0.5);
  const QORMathVector2D nearest = std::ranges::min(Marks, {}, [&](const auto& mark) { return given.At(mark).Norm(); });
  const auto putAt = [&](const QORMathVector2D& mark) {
    // Shifts `block` itself from wherever the last call left it, so calls don't add up;
    // `isClear(block)` below relies on that.
    block.toPosition = block.toPosition + (given.At(nearest) - block.At(mark));
    return block;
  };
  // Where the given block covers the point, its gap is 0 and the first try passes.
  const auto isClear = [&](const Block& each) { return each.Gap() >= given.Gap() - QORFunctionEpsg(); };
  Block best = putAt(given.reading.IsOver() ? QORMathVector2D(1 - nearest.x, nearest.y) : nearest);
  if (isClear(best)) return best;
  // Some corner leads away from the point. What was covered is covered again, as far as possible.
  double least = QORMathInfinite;
  for (const QORMathVector2D& mark : Marks)
    if (const double way = (putAt(mark).At(Middle) - given.At(Middle)).Norm(); isClear(block) && way < least) {
      best = block;
      least = way;
    }
  return best;
}

Stand::Block Stand::PutInLineLike(const Block& given, Block block) const {
  const auto endsThere = [&](const Block& each, const QORMathVector2D& way) {
    return !IsCentred(drawing_) && way * each.reading.right < -QORFunctionEpsg();
  };
  const bool hasEnded = endsThere(given, given.At({0.5, 0.5}));
  const QORMathVector2D foot = given.toPosition + given.reading.right * (hasEnded ? given.to.x : 0);
  const bool isAboveOrBelow = std::abs(foot * block.reading.right) <= QORFunctionEpsg();
  const QORMathVector2D way = isAboveOrBelow ? given.reading.right * (hasEnded ? -1 : 1) : foot;
  // The foot stays and the text runs off it: with the foot 10 to the left of the point and a text
  // of 30, the position goes to -40.
  block.toPosition = foot - block.reading.right * (endsThere(block, way) ? block.to.x : 0);
  return block;
}

QORMathPoint2D MiddleOf(const Feature& drawing) {
  const DrawingBox box = BoxOfDrawing(drawing);
  return box[0] + (box[3] - box[0]) * 0.5;
}

}  // namespace host
