#include "geometry/SeenPlace.h"

#include <algorithm>
#include <cmath>

namespace host {
namespace {

using Kind = Shape::Kind;

// In a plane through the axis of a round face.
QORMathVector AlongRoundFaceAt(const Shape& face, const QORMathPoint& point) {
  const QORMathVector off = (point - face.Axis().Project(point)).Normalized();
  return face.Direction() * face.length + off * (face.RadiusAt(face.length) - face.RadiusAt(0));
}

// Looks for the nearest open place of a face, from a point where the face is cut away or hidden.
class PlaceBeside {
public:
  PlaceBeside(const Shape& face, const Surroundings& around, const QORMathPoint& point, const QORMathPlane& view)
      : face_(face), around_(around), point_(point), view_(view) {}

  std::optional<QORMathPoint> Find() const {
    if (IsOpen(point_, ClearOfEdge)) return point_;
    constexpr double Detour = 15;  // that twice the room is worth
    const std::vector<QORMathLine> waysOut = WaysOut();
    std::optional<QORMathPoint> best;
    double leastCost = QORMathInfinite, extra = 0;
    for (const double room : {ClearOfEdge, ClearOfEdge / 2, ClearOfEdge / 4, Narrowest}) {
      for (const QORMathLine& way : waysOut) {
        const QORMathPoint place = way.GetPoint(room);
        const double cost = place.DistanceTo(point_) + extra;
        if (cost > leastCost - Resolution || !IsOpen(place, room)) continue;
        leastCost = cost;
        best = place;
      }
      extra += Detour;
    }
    return best;
  }

  // So near to a body that hides the face, an arrow would seem to be about the body.
  bool TouchesWhatHides() const {
    constexpr double Touching = 0.5;
    return std::ranges::any_of(PointsAround(point_, Touching), [&](const QORMathPoint& each) {
      return face_.Holds(each) && around_.Hide(face_, each);
    });
  }

private:
  static constexpr int Directions = 32;

  // Lines over the face, each from its beginning and from wherever it comes out of what may hide the face.
  std::vector<QORMathLine> WaysOut() const {
    std::vector<QORMathLine> ways = LinesOverFace();
    for (const QORMathLine& line : std::vector(ways)) {
      const auto addStart = [&](double place) {
        if (0 < place && place < QORMathInfinite) ways.push_back({line.GetPoint(place), line.GetDirection()});
      };
      const auto addEnd = [&](const Body& body) {
        const Extent reach = body.Along(line);
        addStart(reach.to);
        // What is taken off a round edge leaves the face within free.
        if (body.rim > 0) addStart(reach.from);
      };
      std::ranges::for_each(around_.bodies, addEnd);
      std::ranges::for_each(around_.before, addEnd);
      std::ranges::for_each(around_.parts, addEnd, &OtherPart::outline);
    }
    return ways;
  }

  // On a flat face, lines from the point in all directions, or along the line as which the view shows the face. On a
  // round one, lines that run along the axis, all round or, as seen from the side, on both outlines.
  std::vector<QORMathLine> LinesOverFace() const {
    std::vector<QORMathLine> lines;
    const auto addBothWays = [&](const QORMathPoint& from, const QORMathVector& way) {
      lines.push_back({from, way});
      lines.push_back({from, -way});
    };
    const bool isSeenFromSide = face_.IsRoundWall() && !face_.Direction().IsParallel(view_.GetNormal());
    const int turns = isSeenFromSide ? 2 : Directions;
    if (IsSeenAsLine(face_, view_)) {
      addBothWays(point_, AlongLineSeen(face_, view_));
      return lines;
    }
    for (int each = 0; each < turns; ++each) {
      const QORMathTransformation turn(face_.Axis(), 2 * QORPI * each / turns);
      if (face_.Is(Kind::Plane))
        lines.push_back({point_, turn * face_.frame.GetFirstDirection()});
      else
        addBothWays(turn * point_, AlongRoundFaceAt(face_, turn * point_).Normalized());
    }
    return lines;
  }

  bool IsOpen(const QORMathPoint& place, double room) const {
    // The way straight off an edge may lie between two of the directions.
    const double least = room * std::cos(QORPI / Directions);
    const auto isShown = [&](const QORMathPoint& point) { return around_.Show(face_, point); };
    return isShown(place) && !LooksAway(place) && std::ranges::all_of(PointsAround(place, least), isShown);
  }

  bool LooksAway(const QORMathPoint& place) const {
    return !face_.Is(Kind::Plane) && !face_.hollow && face_.OutwardAt(place) * view_.GetNormal() < -QORFunctionEpsg();
  }

  Points PointsAround(const QORMathPoint& place, double distance) const {
    if (face_.Is(Kind::Plane)) {
      const QORMathVector right = face_.frame.GetFirstDirection() * distance,
                          up = face_.frame.GetSecondDirection() * distance;
      return {place + right, place - right, place + up, place - up};
    }
    const QORMathVector along = AlongRoundFaceAt(face_, place).Normalized() * distance;
    const double radius = face_.Axis().DistanceTo(place), turn = radius > 0 ? distance / radius : 0;
    return {place + along, place - along, QORMathTransformation(face_.Axis(), turn) * place,
            QORMathTransformation(face_.Axis(), -turn) * place};
  }

  const Shape& face_;
  const Surroundings& around_;
  const QORMathPoint point_;
  const QORMathPlane& view_;
};

}  // namespace

QORMathPoint SeenNear(const Shape& face, const Surroundings& around, const QORMathPoint& point,
                      const QORMathPlane& view) {
  // Where a free form ends isn't known.
  if (face.Is(Kind::FreeForm) || !around.Hide(face, point)) return point;
  if (!around.HaveDistant() || around.ShowAnyOf(face)) {
    const QORMathPoint from = HidingAt(face, around.bodies, point) ? point : around.FrontOf(face, point);
    if (const auto place = PlaceBeside(face, around, from, view).Find()) return *place;
  }
  return !around.HaveDistant() ? point : SeenNear(face, {around.bodies}, point, view);
}

QORMathPoint SeenClearly(const Shape& face, const Surroundings& around, const QORMathPoint& point,
                         const QORMathPlane& view) {
  const QORMathPoint seen = SeenNear(face, around, point, view);
  const PlaceBeside beside(face, around, seen, view);
  return beside.TouchesWhatHides() ? beside.Find().value_or(seen) : seen;
}

QORMathPoint OffOutline(const Shape& face, const Bodies& bodies, const QORMathPoint& point) {
  const bool isFlatOrWall = face.Is(Kind::Plane) || face.IsRoundWall();
  if (!isFlatOrWall || HidingAt(face, bodies, point)) return point;
  return PlaceBeside(face, {bodies}, point, face.frame).Find().value_or(point);
}

}  // namespace host
