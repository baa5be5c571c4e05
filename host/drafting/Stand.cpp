#include "drafting/Stand.h"

#include <algorithm>

#include "drafting/LeaderStore.h"

namespace host {
namespace {

void Shift(Feature& drawing, const QORMathVector2D& move) {
  drawing.Set(DrawingPosition, drawing.Get(DrawingPosition) + move);
}

Features GroupOf(Feature& first) {
  Features group{&first};
  for (std::size_t each = 0; each < group.size(); ++each)
    if (const Feature* annotation = ShownBy(*group[each]))
      for (Feature* drawing : DrawingsLinkedTo(*annotation))
        if (IsOneWithMaster(*drawing) && !std::ranges::count(group, drawing)) group.push_back(drawing);
  return group;
}

}  // namespace

// How a box lies to a point: the way from there to its middle, and how much of that it covers.
class Stand::Beside {
public:
  Beside(const QORMathVector2D& way, const QORMathVector2D& half, const QORMathVector2D& along)
      : way(way), half_(half) {
    const QORMathVector2D direction = way.Normalized();
    share_ = {std::abs(direction * along), std::abs(direction * along.Turned(QORPI / 2))};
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

Stand::Stand(Feature& drawing, const QORMathPoint2D& hook)
    : drawing_(drawing), hook_(hook), isFromBehind_(drawing.Get(ReadFromBehind)), given_(drawing.Get(PlaceGiven)) {
  const QORMathVector2D along = DirectionOfDrawing(drawing), up = along.Turned(QORPI / 2);
  for (const Feature* member : GroupOf(drawing))
    for (const QORMathPoint2D& corner : BoxOfDrawing(*member)) {
      const QORMathVector2D way = corner - drawing.Get(DrawingPosition);
      from_ = {std::min(from_.x, way * along), std::min(from_.y, way * up)};
      to_ = {std::max(to_.x, way * along), std::max(to_.y, way * up)};
    }
  const Beside now = From(hook);
  if (drawing.Find(PlaceGiven) && (now.way - given_.taken).Norm() <= QORFunctionEpsg()) return;
  given_ = {PivotOf(drawing) - hook, now.way, now.Clearance(), now.way};
}

Stand::Beside Stand::From(const QORMathPoint2D& point) const {
  const QORMathVector2D along = DirectionOfDrawing(drawing_), up = along.Turned(QORPI / 2);
  QORMathVector2D middle = (from_ + to_) * 0.5;
  // Seen from behind, the group lies to the other side of its first member.
  if (drawing_.Get(ReadFromBehind) != isFromBehind_)
    middle.x = 2 * ((MiddleOf(drawing_) - drawing_.Get(DrawingPosition)) * along) - middle.x;
  return {drawing_.Get(DrawingPosition) + along * middle.x + up * middle.y - point, (to_ - from_) * 0.5, along};
}

void Stand::Take(const QORMathPoint2D& hook, const Turn& turn) const {
  GivenPlace given = given_;
  given.toPivot = turn(given.toPivot);
  given.toMiddle = turn(given.toMiddle);
  Put(given, hook);
  given.taken = From(hook).way;
  drawing_.Set(PlaceGiven, given);

  for (Feature* leader : AllLeadersOf(drawing_)) {
    Points2D points = leader->Get(LeaderPoints);
    std::transform(points.begin() + 1, points.end(), points.begin() + 1,
                   [&](const QORMathPoint2D& point) { return hook + turn(point - hook_); });
    leader->Set(LeaderPoints, points);
  }
}

void Stand::Put(const GivenPlace& given, const QORMathPoint2D& hook) const {
  MovePivotTo(drawing_, hook + given.toPivot);
  if (From(hook).Clearance() >= given.clearance - QORFunctionEpsg()) return;
  Shift(drawing_, given.toMiddle - From(hook).way);
  const Beside beside = From(hook);
  if (const double distance = beside.way.Norm(); distance > QOREpsg)
    Shift(drawing_, beside.way * (beside.DistanceFor(given.clearance) / distance - 1));
}

QORMathPoint2D MiddleOf(const Feature& drawing) {
  const DrawingBox box = BoxOfDrawing(drawing);
  return box[0] + (box[3] - box[0]) * 0.5;
}

QORMathPoint2D PivotOf(const Feature& drawing) {
  const QORMathPoint2D position = drawing.Get(DrawingPosition);
  const QORMathVector2D along = DirectionOfDrawing(drawing), toMiddle = MiddleOf(drawing) - position;
  return drawing.Get(ReadFromBehind) ? position + along * (2 * (toMiddle * along)) : position;
}

void MovePivotTo(Feature& drawing, const QORMathPoint2D& point) { Shift(drawing, point - PivotOf(drawing)); }

}  // namespace host
