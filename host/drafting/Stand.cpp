#include "drafting/Stand.h"

#include <algorithm>
#include <utility>

#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"

namespace host {
namespace {

Turn ReadingOf(const Feature& drawing) {
  const QORMathVector2D along = DirectionOfDrawing(drawing);
  return {along, along.Turned(QORPI / 2)};
}

// From its position, as it is read.
double MiddleAlong(const Feature& drawing) {
  return (MiddleOf(drawing) - drawing.Get(DrawingPosition)) * DirectionOfDrawing(drawing);
}

// Round a box, clockwise, by quarters; seen from behind, the other way.
class TurnOfBox {
public:
  // From its own directions to those in which it is read now.
  TurnOfBox(const Turn& own, const Turn& reading) : isOver_(own.IsOver()) {
    const QORMathVector2D right = isOver_ ? -own.right : own.right;
    quarters_ = static_cast<int>(std::lround(reading.right.GetAngleTo(right) / (-QORPI / 2) + QORFunctionEpsg()));
  }

  int operator()(int location) const { return AsLocation(Mirrored(location - 1) + quarters_ * Quarter); }
  int Back(int location) const { return AsLocation(Mirrored(location - 1 - quarters_ * Quarter)); }

private:
  static constexpr int Quarter = LocationsRoundBox / 4;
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

double Stand::Block::Gap() const {
  const QORMathVector2D point(-(toPosition * reading.right), -(toPosition * reading.up));
  return std::hypot(std::max({from.x - point.x, point.x - to.x, 0.0}),
                    std::max({from.y - point.y, point.y - to.y, 0.0}));
}

Stand::Stand(Feature& drawing, const QORMathPoint2D& hook)
    : drawing_(drawing),
      hook_(hook),
      block_{drawing.Get(DrawingPosition) - hook, ReadingOf(drawing)},
      isFromBehind_(drawing.Get(ReadFromBehind)),
      given_(drawing.Get(PlaceGiven)) {
  for (const Feature* member : GroupOf(drawing, &IsOneWithMaster))
    for (const QORMathPoint2D& corner : BoxOfDrawing(*member)) {
      const QORMathVector2D way = corner - drawing.Get(DrawingPosition);
      const QORMathVector2D place(way * block_.reading.right, way * block_.reading.up);
      block_.from = {std::min(block_.from.x, place.x), std::min(block_.from.y, place.y)};
      block_.to = {std::max(block_.to.x, place.x), std::max(block_.to.y, place.y)};
    }
  if (!drawing.Find(PlaceGiven) || (block_.toPosition - given_.taken).Norm() > QORFunctionEpsg())
    given_ = {block_.toPosition, block_.reading, block_.toPosition};
}

void Stand::Take(const QORMathPoint2D& hook, const Turn& turn) const {
  GivenPlace place = given_;
  place.toPosition = turn(place.toPosition);
  place.reading = {turn(place.reading.right), turn(place.reading.up)};

  // Seen from behind, a group lies to the other side of its first member.
  const double middle = 2 * MiddleAlong(drawing_);
  const auto mirrored = [&](Block block) {
    block.from.x = middle - std::exchange(block.to.x, middle - block.from.x);
    return block;
  };
  Block now = drawing_.Get(ReadFromBehind) != isFromBehind_ ? mirrored(block_) : block_;
  now.reading = ReadingOf(drawing_);
  Block given = place.reading.IsOver() ? mirrored(now) : now;
  given.toPosition = place.toPosition;
  given.reading = place.reading;
  place.taken = (StandsInLine(drawing_) ? PutInLineLike(given, now) : PutLike(given, now)).toPosition;
  drawing_.Set(DrawingPosition, hook + place.taken);
  drawing_.Set(PlaceGiven, place);
  const TurnOfBox before(given_.reading, block_.reading), after(place.reading, now.reading);
  CarryLeaders(drawing_, [&](const QORMathPoint2D& point) { return hook + turn(point - hook_); });
  for (Feature* leader : AllLeadersOf(drawing_))
    if (const int chosen = leader->Get(LeaderAnchorLocation))
      leader->Set(LeaderAnchorLocation, after(before.Back(chosen)));
}

Stand::Block Stand::PutLike(const Block& given, Block block) {
  constexpr QORMathVector2D Marks[] = {{0, 0}, {1, 0}, {0, 1}, {1, 1}, {0.5, 0}, {0, 0.5}, {1, 0.5}, {0.5, 1}};
  constexpr QORMathVector2D Middle(0.5, 0.5);
  const QORMathVector2D nearest = std::ranges::min(Marks, {}, [&](const auto& mark) { return given.At(mark).Norm(); });
  const auto putAt = [&](const QORMathVector2D& mark) {
    block.toPosition = block.toPosition + (given.At(nearest) - block.At(mark));
    return block;
  };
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
  const auto footOf = [&](const Block& each, const QORMathVector2D& way) {
    const bool isLeft = !IsCentred(drawing_) && way * each.reading.right < -QORFunctionEpsg();
    return each.reading.right * (isLeft ? each.to.x : 0);
  };
  const QORMathVector2D foot = given.toPosition + footOf(given, given.At({0.5, 0.5}));
  block.toPosition = foot - footOf(block, foot);
  return block;
}

QORMathPoint2D MiddleOf(const Feature& drawing) {
  const DrawingBox box = BoxOfDrawing(drawing);
  return box[0] + (box[3] - box[0]) * 0.5;
}

QORMathPoint2D PivotOf(const Feature& drawing) {
  const double toOtherCorner = drawing.Get(ReadFromBehind) ? 2 * MiddleAlong(drawing) : 0;
  return drawing.Get(DrawingPosition) + DirectionOfDrawing(drawing) * toOtherCorner;
}

void MovePivotTo(Feature& drawing, const QORMathPoint2D& point) {
  drawing.Set(DrawingPosition, drawing.Get(DrawingPosition) + (point - PivotOf(drawing)));
}

}  // namespace host
