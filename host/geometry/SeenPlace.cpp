#include "geometry/SeenPlace.h"

#include <algorithm>

namespace host {
namespace {

using Kind = Shape::Kind;

// On less of a face no arrow is seen to end.
constexpr double Narrowest = 0.1;

bool IsThere(const Shape& face, const Bodies& bodies, const QORMathPoint& point) {
  return face.Holds(point) && !HidingAt(face, bodies, point);
}

class FlatFace {
public:
  FlatFace(const Shape& face, const Bodies& bodies) : face_(face), bodies_(bodies) {}

  // On its outline, an arrow would read as that of the neighbouring side: then off that or, where the face is narrow,
  // in the middle of it.
  QORMathPoint OffOutline(const QORMathPoint& point) const {
    const QORMathVector inward = WayInward(point);
    if (inward.Norm() < QORFunctionEpsg()) return point;
    const double ahead = RoomAlong(point, inward), behind = RoomAlong(point, -inward);
    return point + inward * (std::min((ahead + behind) / 2, ClearOfEdge) - behind);
  }

  // A place where the face is hidden, so near that an arrow at the point seems to be about what hides it.
  std::optional<QORMathPoint> HiddenBeside(const QORMathPoint& point) const {
    constexpr double Touching = 0.5;
    const QORMathVector right = face_.frame.GetFirstDirection() * Touching,
                        up = face_.frame.GetSecondDirection() * Touching;
    for (const QORMathPoint& each : {point + right, point - right, point + up, point - up})
      if (face_.Holds(each) && HidingAt(face_, bodies_, each)) return each;
    return std::nullopt;
  }

private:
  // None where the outline is far, or as near on both sides.
  QORMathVector WayInward(const QORMathPoint& point) const {
    constexpr int Directions = 32;
    constexpr double Near = 1;
    QORMathVector inward;
    for (int each = 0; each < Directions; ++each) {
      const QORMathTransformation turn(face_.Axis(), 2 * QORPI * each / Directions);
      const QORMathVector way = turn * face_.frame.GetFirstDirection();
      if (!Shows(point + way * Near)) inward = inward - way;
    }
    return inward.Normalized();
  }

  double RoomAlong(const QORMathPoint& point, const QORMathVector& way) const {
    double room = 0;
    for (double step = 1; step > Resolution; step /= 2)
      while (room < 2 * ClearOfEdge && Shows(point + way * (room + step))) room += step;
    return room;
  }

  bool Shows(const QORMathPoint& point) const { return IsThere(face_, bodies_, point); }

  const Shape& face_;
  const Bodies& bodies_;
};

// Looks for a place on the face instead of a point that is hidden there: on lines over the face that are turned ever
// further, about the axis of a round one, else about the middle of each body that hides the point.
class PlaceBeside {
public:
  PlaceBeside(const Shape& face, const Bodies& bodies, const QORMathPoint& point, const QORMathPlane& view)
      : face_(face), bodies_(bodies), point_(point), view_(view) {
    for (const Body& body : bodies)
      if (body.Hides(face, point)) hiding_.push_back(&body);
  }

  std::optional<QORMathPoint> Find() const {
    const std::vector<Turns> all = TurnsToTry();
    for (const Turns& turns : all)
      if (const auto place = FindOn(LinesAt(turns))) return place;
    for (const Turns& turns : all)
      if (const auto place = FindInGaps(LinesAt(turns), Narrowest)) return place;
    return std::nullopt;
  }

private:
  using Turns = std::vector<double>;
  struct Line : QORMathLine {
    const Body* body;
  };
  using Lines = std::vector<Line>;

  // A flat face may be seen as a line: then first along that. The outline of a round one has an opposite side.
  std::vector<Turns> TurnsToTry() const {
    constexpr int Steps = 12;
    std::vector<Turns> all{{0}, {QORPI}};
    if (IsFlat() && !IsSeenAsLine()) all = {{0, QORPI / 2}, {QORPI / 4, -QORPI / 4}};
    for (int step = 1; step <= Steps; ++step) {
      const double turn = QORPI / 2 * step / Steps;
      all.push_back({turn, -turn, QORPI - turn, QORPI + turn});
    }
    return all;
  }

  Lines LinesAt(const Turns& turns) const {
    Lines lines;
    for (const double turn : turns)
      for (const Body* body : hiding_) lines.push_back({LineAt(turn, *body), body});
    return lines;
  }

  QORMathLine LineAt(double turn, const Body& body) const {
    const QORMathTransformation move(face_.Axis(), turn);
    if (IsFlat()) {
      const QORMathVector first = IsSeenAsLine() ? AlongLineSeen(face_, view_) : face_.frame.GetFirstDirection();
      return {face_.Nearest(body.Centre()), move * first};
    }
    const QORMathLine along(point_, AlongRoundFaceAt(point_));
    return {move * (turn == 0 ? along.Project(body.Centre()) : point_), move * along.GetDirection()};
  }

  // In a plane through its axis.
  QORMathVector AlongRoundFaceAt(const QORMathPoint& point) const {
    const QORMathVector off = (point - face_.Axis().Project(point)).Normalized();
    return face_.Direction() * face_.length + off * (face_.RadiusAt(face_.length) - face_.RadiusAt(0));
  }

  std::optional<QORMathPoint> FindOn(const Lines& lines) const {
    for (const double margin : {ClearOfEdge, ClearOfEdge / 2}) {
      if (const auto place = Nearest(StartsOf(lines), margin, true)) return place;
      for (const double share : {0.5, 0.25, 0.1})
        if (const auto place = Nearest(PlacesBeyondBodies(lines, share), margin, false)) return place;
    }
    // Any other face has more room elsewhere.
    return IsSeenAsLine() ? FindInGaps(lines, ClearOfEdge / 2) : std::nullopt;
  }

  std::optional<QORMathPoint> FindInGaps(const Lines& lines, double margin) const {
    Points places;
    for (const Line& line : lines) std::ranges::copy(MiddlesOfGaps(line), std::back_inserter(places));
    return Nearest(std::move(places), margin, true);
  }

  // Where a line begins, on a round face, nothing else keeps it off what is cut there.
  static Points StartsOf(const Lines& lines) {
    Points places;
    std::ranges::transform(lines, std::back_inserter(places), &QORMathLine::GetOrigin);
    return places;
  }

  // By that share of their halves.
  static Points PlacesBeyondBodies(const Lines& lines, double share) {
    Points places;
    for (const Line& line : lines) {
      const Extent body = line.body->Along(line);
      const double further = (body.to - body.from) / 2 * share;
      places.insert(places.end(), {line.GetPoint(body.to + further), line.GetPoint(body.from - further)});
    }
    return places;
  }

  // Between where the face and the bodies on the line begin or end.
  Points MiddlesOfGaps(const QORMathLine& line) const {
    const QORMathLine across(line.GetOrigin(), line.GetDirection() ^ face_.OutwardAt(line.GetOrigin()));
    const Extent face = ExtentAlong(face_, line);
    std::vector<double> ends{face.from, face.to};
    for (const Body& body : bodies_) {
      if (!body.Along(across).Overlaps({0, 0})) continue;
      const Extent extent = body.Along(line);
      for (const double end : {extent.from, extent.to})
        if (face.from < end && end < face.to) ends.push_back(end);
    }
    std::ranges::sort(ends, std::greater());
    Points places;
    for (std::size_t each = 1; each < ends.size(); ++each)
      places.push_back(line.GetPoint((ends[each - 1] + ends[each]) / 2));
    return places;
  }

  std::optional<QORMathPoint> Nearest(Points places, double margin, bool keepsOffBodies) const {
    std::erase_if(places, [&](const QORMathPoint& place) { return !IsClear(place, margin, keepsOffBodies); });
    const auto isNearer = [&](const QORMathPoint& a, const QORMathPoint& b) {
      return a.DistanceTo(point_) < b.DistanceTo(point_) - Resolution;
    };
    return places.empty() ? std::nullopt : std::optional(std::ranges::min(places, isNearer));
  }

  bool IsClear(const QORMathPoint& place, double margin, bool keepsOffBodies) const {
    const auto isBeside = [&](const QORMathPoint& point) {
      return keepsOffBodies ? IsThere(face_, bodies_, point) : face_.Holds(point);
    };
    return IsThere(face_, bodies_, place) && !LooksAway(place) &&
           std::ranges::all_of(PointsAround(place, margin), isBeside);
  }

  bool LooksAway(const QORMathPoint& place) const {
    return !IsFlat() && !face_.hollow && face_.OutwardAt(place) * view_.GetNormal() < -QORFunctionEpsg();
  }

  Points PointsAround(const QORMathPoint& place, double distance) const {
    if (IsFlat()) {
      const QORMathVector right = face_.frame.GetFirstDirection() * distance,
                          up = face_.frame.GetSecondDirection() * distance;
      return {place + right, place - right, place + up, place - up};
    }
    const QORMathVector along = AlongRoundFaceAt(place).Normalized() * distance;
    const double turn = distance / face_.Axis().DistanceTo(place);
    return {place + along, place - along, QORMathTransformation(face_.Axis(), turn) * place,
            QORMathTransformation(face_.Axis(), -turn) * place};
  }

  bool IsFlat() const { return face_.Is(Kind::Plane); }
  bool IsSeenAsLine() const { return host::IsSeenAsLine(face_, view_); }

  const Shape& face_;
  const Bodies& bodies_;
  const QORMathPoint& point_;
  const QORMathPlane& view_;
  std::vector<const Body*> hiding_;  // the point
};

}  // namespace

QORMathPoint SeenNear(const Shape& face, const Bodies& bodies, const QORMathPoint& point, const QORMathPlane& view) {
  // Where a free form ends isn't known.
  if (face.Is(Kind::FreeForm) || !HidingAt(face, bodies, point)) return point;
  return PlaceBeside(face, bodies, point, view).Find().value_or(point);
}

QORMathPoint SeenClearly(const Shape& face, const Bodies& bodies, const QORMathPoint& point, const QORMathPlane& view) {
  const QORMathPoint seen = SeenNear(face, bodies, point, view);
  const FlatFace flat(face, bodies);
  const auto hidden = face.Is(Kind::Plane) ? flat.HiddenBeside(seen) : std::nullopt;
  if (!hidden) return seen;
  const QORMathPoint other = SeenNear(face, bodies, *hidden, view);
  return flat.HiddenBeside(other) ? seen : other;
}

QORMathPoint OffOutline(const Shape& face, const Bodies& bodies, const QORMathPoint& point) {
  return face.Is(Kind::Plane) && !HidingAt(face, bodies, point) ? FlatFace(face, bodies).OffOutline(point) : point;
}

}  // namespace host
