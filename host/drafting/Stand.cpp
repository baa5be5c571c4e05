#include "drafting/Stand.h"

#include <algorithm>

#include "drafting/LeaderStore.h"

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

Features GroupOf(Feature& first) {
  Features group{&first};
  for (std::size_t each = 0; each < group.size(); ++each)
    if (const Feature* annotation = ShownBy(*group[each]))
      for (Feature* drawing : DrawingsLinkedTo(*annotation))
        if (IsOneWithMaster(*drawing) && !std::ranges::count(group, drawing)) group.push_back(drawing);
  return group;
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

// How a box lies to a point: the way from there to its middle, and how much of that it covers.
class Stand::Beside {
public:
  Beside(const Box& box, const QORMathVector2D& toPosition, const Turn& reading)
      : way(toPosition + reading((box.from + box.to) * 0.5)), half_((box.to - box.from) * 0.5) {
    const QORMathVector2D direction = way.Normalized();
    share_ = {std::abs(direction * reading.right), std::abs(direction * reading.up)};
  }

  // The gap between them; less than 0 when the box covers the point, and least with that in its middle.
  double Clearance() const {
    const double gap =
        std::hypot(std::max(way.Norm() * share_.x - half_.x, 0.0), std::max(way.Norm() * share_.y - half_.y, 0.0));
    return gap > 0 ? gap : way.Norm() > QOREpsg ? way.Norm() / DistanceFor(0) - 1 : -1;
  }

  // From the point to the middle of the box, on the same way.
  double DistanceFor(double clearance) const {
    if (clearance < 0) return DistanceFor(0) * (1 + clearance);
    if ((half_.x + clearance) * share_.y < half_.y * share_.x) return (half_.x + clearance) / share_.x;
    if ((half_.y + clearance) * share_.x < half_.x * share_.y) return (half_.y + clearance) / share_.y;
    const double corner = half_ * share_;
    return corner + std::sqrt(std::max(corner * corner - half_ * half_ + clearance * clearance, 0.0));
  }

  const QORMathVector2D way;

private:
  QORMathVector2D half_, share_;
};

Stand::Box Stand::Box::SeenFromBehind(double middleOfDrawing) const {
  return {{2 * middleOfDrawing - to.x, from.y}, {2 * middleOfDrawing - from.x, to.y}};
}

Stand::Stand(Feature& drawing, const QORMathPoint2D& hook)
    : drawing_(drawing),
      hook_(hook),
      reading_(ReadingOf(drawing)),
      isFromBehind_(drawing.Get(ReadFromBehind)),
      given_(drawing.Get(PlaceGiven)) {
  const QORMathPoint2D position = drawing.Get(DrawingPosition);
  for (const Feature* member : GroupOf(drawing))
    for (const QORMathPoint2D& corner : BoxOfDrawing(*member)) {
      const QORMathVector2D way((corner - position) * reading_.right, (corner - position) * reading_.up);
      box_.from = {std::min(box_.from.x, way.x), std::min(box_.from.y, way.y)};
      box_.to = {std::max(box_.to.x, way.x), std::max(box_.to.y, way.y)};
    }
  const QORMathVector2D toPosition = position - hook;
  if (!drawing.Find(PlaceGiven) || (toPosition - given_.taken).Norm() > QORFunctionEpsg())
    given_ = {toPosition, reading_, toPosition};
}

void Stand::Take(const QORMathPoint2D& hook, const Turn& turn) const {
  GivenPlace given = given_;
  given.toPosition = turn(given.toPosition);
  given.reading = {turn(given.reading.right), turn(given.reading.up)};
  // Seen from behind, the group lies to the other side of its first member.
  const bool isReversed = drawing_.Get(ReadFromBehind) != isFromBehind_;
  Put(given, isReversed ? box_.SeenFromBehind(MiddleAlong(drawing_)) : box_, hook);
  given.taken = drawing_.Get(DrawingPosition) - hook;
  drawing_.Set(PlaceGiven, given);

  const TurnOfBox before(given_.reading, reading_), now(given.reading, ReadingOf(drawing_));
  for (Feature* leader : AllLeadersOf(drawing_)) {
    if (const int chosen = leader->Get(LeaderAnchorLocation))
      leader->Set(LeaderAnchorLocation, now(before.Back(chosen)));
    Points2D points = leader->Get(LeaderPoints);
    std::transform(points.begin() + 1, points.end(), points.begin() + 1,
                   [&](const QORMathPoint2D& point) { return hook + turn(point - hook_); });
    leader->Set(LeaderPoints, points);
  }
}

void Stand::Put(const GivenPlace& given, const Box& box, const QORMathPoint2D& hook) const {
  const Turn reading = ReadingOf(drawing_);
  const double middle = MiddleAlong(drawing_);
  const bool isOver = given.reading.IsOver();
  const Beside wanted(isOver ? box.SeenFromBehind(middle) : box, given.toPosition, given.reading);
  QORMathVector2D toPosition = given.toPosition - reading.right * (isOver ? 2 * middle : 0);
  if (Beside(box, toPosition, reading).Clearance() < wanted.Clearance() - QORFunctionEpsg()) {
    toPosition = toPosition + (wanted.way - Beside(box, toPosition, reading).way);
    const Beside beside(box, toPosition, reading);
    if (const double distance = beside.way.Norm(); distance > QOREpsg)
      toPosition = toPosition + beside.way * (beside.DistanceFor(wanted.Clearance()) / distance - 1);
  }
  drawing_.Set(DrawingPosition, hook + toPosition);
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
