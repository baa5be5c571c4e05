#include "geometry/SeenPlace.h"

#include <algorithm>
#include <set>

namespace host {
namespace {

using Kind = Shape::Kind;

// So near to what hides a face, one seems to be about that.
constexpr double Touching = 0.5;

Bodies BodiesNear(const Shape& face, const Bodies& bodies, const QORMathPoint& point, double distance) {
  const QORMathVector ways[]{face.frame.GetFirstDirection(), face.frame.GetSecondDirection(), face.Direction()};
  Bodies near;
  std::ranges::copy_if(bodies, std::back_inserter(near), [&](const Body& body) {
    return std::ranges::all_of(ways, [&](const QORMathVector& way) {
      return body.Along({point, way}).Overlaps({-distance, distance});
    });
  });
  return near;
}

// In a plane through the axis of a round face.
QORMathVector AlongRoundFaceAt(const Shape& face, const QORMathPoint& point) {
  const QORMathVector off = (point - face.Axis().Project(point)).Normalized();
  return face.Direction() * face.length + off * (face.RadiusAt(face.length) - face.RadiusAt(0));
}

// On a flat face.
std::vector<QORMathVector> WaysRound(const Shape& face) {
  constexpr int Directions = 32;
  std::vector<QORMathVector> ways;
  for (int each = 0; each < Directions; ++each)
    ways.push_back(QORMathTransformation(face.Axis(), 2 * QORPI * each / Directions) * face.frame.GetFirstDirection());
  return ways;
}

// A flat face, or the wall of what is round, near a point.
class FaceRoundPoint {
public:
  // So far it looks round a point.
  static constexpr double Sight = 2 * ClearOfEdge + 1;

  FaceRoundPoint(const Shape& face, const Surroundings& around) : face_(face), around_(around) {}

  // On its outline, an arrow would read as that of the neighbouring side: then off that or, where the face is narrow,
  // in the middle of it.
  QORMathPoint OffOutline(const QORMathPoint& point) const {
    const QORMathVector inward = WayInward(point);
    if (inward.Norm() < QORFunctionEpsg()) return point;
    const double ahead = RoomAlong(point, inward), behind = RoomAlong(point, -inward);
    return point + inward * (std::min((ahead + behind) / 2, ClearOfEdge) - behind);
  }

  // A place beside the point where the face is hidden.
  std::optional<QORMathPoint> HiddenBeside(const QORMathPoint& point) const {
    const QORMathVector right = face_.frame.GetFirstDirection() * Touching,
                        up = face_.frame.GetSecondDirection() * Touching;
    for (const QORMathPoint& each : {point + right, point - right, point + up, point - up})
      if (face_.Holds(each) && around_.Hide(face_, each)) return each;
    return std::nullopt;
  }

private:
  // None where the outline is far, or as near on both sides.
  QORMathVector WayInward(const QORMathPoint& point) const {
    constexpr double Near = 1;
    QORMathVector inward;
    for (const QORMathVector& way : WaysFrom(point))
      if (!Shows(point + way * Near)) inward = inward - way;
    return inward.Normalized();
  }

  // Round its axis, an arrow on a wall would leave the outline that the view shows.
  std::vector<QORMathVector> WaysFrom(const QORMathPoint& point) const {
    if (face_.IsRoundWall()) {
      const QORMathVector along = AlongRoundFaceAt(face_, point).Normalized();
      return {along, -along};
    }
    return WaysRound(face_);
  }

  double RoomAlong(const QORMathPoint& point, const QORMathVector& way) const {
    double room = 0;
    for (double step = 1; step > Resolution; step /= 2)
      while (room < 2 * ClearOfEdge && Shows(point + way * (room + step))) room += step;
    return room;
  }

  bool Shows(const QORMathPoint& point) const { return around_.Show(face_, point); }

  const Shape& face_;
  const Surroundings& around_;
};

// Looks for a place on the face instead of a point that is hidden there: on lines over the face that are turned ever
// further, about the axis of a round one, else about the middle of each body that hides the point.
class PlaceBeside {
public:
  PlaceBeside(const Shape& face, const Surroundings& around, const QORMathPoint& point, const QORMathPlane& view)
      : face_(face), around_(around), point_(point), view_(view) {
    // A solid isn't in the way where a pocket in it has made room for the face. A bore may go through what is.
    Bodies rooms;
    std::ranges::copy_if(around.bodies, std::back_inserter(rooms), &Body::wasThereBefore);
    for (const Body& body : around.bodies)
      if (body.Hides(face, point, rooms)) hiding_.push_back(&body);
    // What is seen through the bore of a lid is clear of the others only beside the lid.
    const QORMathLine sight(point, view.GetNormal());
    for (const Body& body : around.before)
      if (!body.isCut && body.MetBy(sight)) hiding_.push_back(&body);
    for (const OtherPart& part : around.parts)
      if (part.outline.MetBy(sight)) hiding_.push_back(&part.outline);
  }

  std::optional<QORMathPoint> Find() const {
    const bool dependsOnPoint =
        !IsFlat() || std::ranges::any_of(hiding_, [&](const Body* body) { return RunsAlongFace(*body); });
    const QORMathPoint point = dependsOnPoint ? point_ : QORMathO;
    const auto [known, isNew] = around_.instead.try_emplace({hiding_, {point.x, point.y, point.z}});
    if (isNew) known->second = FindAll();
    return NearestOf(known->second);
  }

  // Where the face is seen again on the shortest way, clear of its edges. In the middle of what is narrow there only
  // if all other places are further off.
  std::optional<QORMathPoint> FindNearest() const {
    constexpr double Detour = 15;
    const FaceRoundPoint face(face_, around_);
    std::optional<QORMathPoint> narrow;
    for (const auto& [end, way] : WaysOut()) {
      if (narrow && end > narrow->DistanceTo(point_) + Detour) break;
      const QORMathPoint beyond = face.OffOutline(point_ + way * (end + ClearOfEdge));
      const QORMathPoint within = face.OffOutline(point_ + way * (end + Narrowest));
      for (const QORMathPoint& place : {beyond, within})
        if (IsClear(place, ClearOfEdge - Narrowest, true)) return place;
      if (!narrow && IsClear(within, ClearOfEdge / 2, true)) narrow = within;
    }
    return narrow;
  }

private:
  using Turns = std::vector<double>;
  struct Line : QORMathLine {
    std::size_t beyond;           // which of the bodies that hide the point it is about
    std::vector<Extent> covered;  // by each of these
  };
  using Lines = std::vector<Line>;

  std::optional<QORMathPoint> NearestOf(const Points& places) const {
    const auto isNearer = [&](const QORMathPoint& a, const QORMathPoint& b) {
      return a.DistanceTo(point_) < b.DistanceTo(point_) - Resolution;
    };
    return places.empty() ? std::nullopt : std::optional(std::ranges::min(places, isNearer));
  }

  // Off the middle of each body that hides the point, and all round; on a round wall, or where the view shows a line,
  // along that. How far they are hidden, the shortest first.
  std::vector<std::pair<double, QORMathVector>> WaysOut() const {
    std::vector<std::pair<double, QORMathVector>> ways;
    const auto add = [&](const QORMathVector& way) {
      for (const double end : EndsOfHidden({point_, way})) ways.emplace_back(end, way);
    };
    if (!IsFlat() || IsSeenAsLine()) {
      const QORMathVector along = IsFlat() ? AlongLineSeen(face_, view_) : AlongRoundFaceAt(face_, point_).Normalized();
      add(along);
      add(-along);
    } else {
      for (const Body* body : hiding_)
        if (const QORMathVector way = point_ - face_.Nearest(body->Centre()); !QORIsNoLength(way.Norm()))
          add(way.Normalized());
      for (const QORMathVector& way : WaysRound(face_)) add(way);
    }
    std::ranges::stable_sort(ways, [](const auto& a, const auto& b) { return a.first < b.first - Resolution; });
    return ways;
  }

  std::vector<double> EndsOfHidden(const QORMathLine& line) const {
    std::vector<double> ends;
    const auto addEnd = [&](const Body& body) {
      if (const double end = body.Along(line).to; end > 0) ends.push_back(end);
    };
    std::ranges::for_each(around_.bodies, addEnd);
    std::ranges::for_each(around_.before, addEnd);
    std::ranges::for_each(around_.parts, addEnd, &OtherPart::outline);
    std::erase_if(ends, [&](double each) { return !around_.Show(face_, line.GetPoint(each + Narrowest)); });
    return ends;
  }

  // All places of the first kind that there is.
  Points FindAll() const {
    const std::vector<Turns> all = TurnsToTry();
    // Aslant, a flat face may have more room.
    if (IsFlat() && !IsSeenAsLine())
      for (const Turns& turns : all)
        if (Points places = FindBeyondBodies(LinesAt(turns), ClearOfEdge); !places.empty()) return places;
    for (const Turns& turns : all)
      if (Points places = FindOn(LinesAt(turns)); !places.empty()) return places;
    for (const Turns& turns : all)
      if (Points places = FindInGaps(LinesAt(turns), Narrowest); !places.empty()) return places;
    return {};
  }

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
      for (std::size_t each = 0; each < hiding_.size(); ++each) {
        Line& line = lines.emplace_back(LineAt(turn, *hiding_[each]), each);
        for (const Body* body : hiding_) line.covered.push_back(body->Along(line));
      }
    return lines;
  }

  // As what takes an edge off does: the way to the rest of the face is across that.
  bool RunsAlongFace(const Body& body) const {
    return body.isAtEdge && body.IsPrism() && body.rise.IsOrthogonal(face_.Direction());
  }

  QORMathLine LineAt(double turn, const Body& body) const {
    const QORMathTransformation move(face_.Axis(), turn);
    if (IsFlat()) {
      if (RunsAlongFace(body)) return {point_, move * (face_.Direction() ^ body.rise)};
      const QORMathVector first = IsSeenAsLine() ? AlongLineSeen(face_, view_) : face_.frame.GetFirstDirection();
      return {face_.Nearest(body.Centre()), move * first};
    }
    const QORMathLine along(point_, AlongRoundFaceAt(face_, point_));
    return {move * (turn == 0 ? along.Project(body.Centre()) : point_), move * along.GetDirection()};
  }

  Points FindOn(const Lines& lines) const {
    for (const double margin : {ClearOfEdge, ClearOfEdge / 2}) {
      if (!IsFlat())
        if (Points places = Clear(StartsOf(lines), margin, true); !places.empty()) return places;
      if (Points places = FindBeyondBodies(lines, margin); !places.empty()) return places;
    }
    // Any other face has more room elsewhere.
    if (!IsSeenAsLine()) return {};
    const Points wide = FindInGaps(lines, ClearOfEdge);
    return wide.empty() ? FindInGaps(lines, ClearOfEdge / 2) : wide;
  }

  Points FindBeyondBodies(const Lines& lines, double margin) const {
    for (const double share : {0.5, 0.25, 0.1})
      for (const bool keepsOffBodies : {true, false})
        if (Points places = Clear(PlacesBeyondBodies(lines, share), margin, keepsOffBodies); !places.empty())
          return places;
    return {};
  }

  Points FindInGaps(const Lines& lines, double margin) const {
    Points places;
    for (const Line& line : lines) std::ranges::copy(MiddlesOfGaps(line), std::back_inserter(places));
    return Clear(std::move(places), margin, true);
  }

  // Where a line begins, on a round face, nothing else keeps it off what is cut there. A flat one is seen there only
  // through a bore of what covers it.
  static Points StartsOf(const Lines& lines) {
    Points places;
    std::ranges::transform(lines, std::back_inserter(places), &QORMathLine::GetOrigin);
    return places;
  }

  // By that share of their halves, and not where another one ends. Off an edge, the face ends there.
  Points PlacesBeyondBodies(const Lines& lines, double share) const {
    Points places;
    for (const Line& line : lines) {
      const Extent body = line.covered[line.beyond];
      const double further = hiding_[line.beyond]->isAtEdge ? ClearOfEdge : (body.to - body.from) / 2 * share;
      if (further < Touching) continue;
      for (const double place : {body.to + further, body.from - further})
        if (!IsCovered(line, {place - further / 2, place + further / 2})) places.push_back(line.GetPoint(place));
    }
    return places;
  }

  static bool IsCovered(const Line& line, const Extent& stretch) {
    return std::ranges::any_of(line.covered, [&](const Extent& covered) { return covered.Overlaps(stretch); });
  }

  // Between where the face and the bodies on the line begin or end.
  Points MiddlesOfGaps(const QORMathLine& line) const {
    const QORMathLine across(line.GetOrigin(), line.GetDirection() ^ face_.OutwardAt(line.GetOrigin()));
    const Extent face = ExtentAlong(face_, line);
    std::vector<double> ends{face.from, face.to};
    const auto addEnds = [&](const Body& body) {
      if (!body.Along(across).Overlaps({0, 0})) return;
      const Extent extent = body.Along(line);
      for (const double end : {extent.from, extent.to})
        if (face.from < end && end < face.to) ends.push_back(end);
    };
    std::ranges::for_each(around_.bodies, addEnds);
    std::ranges::for_each(around_.before, addEnds);
    std::ranges::for_each(around_.parts, addEnds, &OtherPart::outline);
    std::ranges::sort(ends, std::greater());
    Points places;
    for (std::size_t each = 1; each < ends.size(); ++each)
      places.push_back(line.GetPoint((ends[each - 1] + ends[each]) / 2));
    return places;
  }

  // Several bodies may lead to one place.
  Points Clear(Points places, double margin, bool keepsOffBodies) const {
    std::set<std::array<double, 3>> known;
    std::erase_if(places, [&](const QORMathPoint& place) {
      return !known.insert({place.x, place.y, place.z}).second || !IsClear(place, margin, keepsOffBodies);
    });
    return places;
  }

  bool IsClear(const QORMathPoint& place, double margin, bool keepsOffBodies) const {
    const auto isBeside = [&](const QORMathPoint& point) {
      return keepsOffBodies ? around_.Show(face_, point) : face_.Holds(point);
    };
    return around_.Show(face_, place) && !LooksAway(place) && !IsSeenBesideSolid(place, margin) &&
           std::ranges::all_of(PointsAround(place, margin), isBeside);
  }

  // Along a face that is seen as a line, whatever their depth.
  bool IsSeenBesideSolid(const QORMathPoint& place, double margin) const {
    return IsFlat() && IsSeenAsLine() && std::ranges::any_of(around_.bodies, [&](const Body& body) {
             return !body.isCut && body.Along({place, AlongLineSeen(face_, view_)}).Overlaps({-margin, margin});
           });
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
    const QORMathVector along = AlongRoundFaceAt(face_, place).Normalized() * distance;
    const double turn = distance / face_.Axis().DistanceTo(place);
    return {place + along, place - along, QORMathTransformation(face_.Axis(), turn) * place,
            QORMathTransformation(face_.Axis(), -turn) * place};
  }

  bool IsFlat() const { return face_.Is(Kind::Plane); }
  bool IsSeenAsLine() const { return host::IsSeenAsLine(face_, view_); }

  const Shape& face_;
  const Surroundings& around_;
  const QORMathPoint point_;
  const QORMathPlane& view_;
  std::vector<const Body*> hiding_;  // the point, or may
};

}  // namespace

QORMathPoint SeenNear(const Shape& face, const Surroundings& around, const QORMathPoint& point,
                      const QORMathPlane& view, Instead instead) {
  // Where a free form ends isn't known.
  if (face.Is(Kind::FreeForm) || !around.Hide(face, point)) return point;
  if (!around.HaveDistant() || around.ShowAnyOf(face)) {
    const PlaceBeside beside(face, around, HidingAt(face, around.bodies, point) ? point : around.FrontOf(face, point),
                             view);
    const bool isSeenFromSide = face.IsRoundWall() && !face.Direction().IsParallel(view.GetNormal());
    const bool isNearest = instead == Instead::Nearest && (face.Is(Kind::Plane) || isSeenFromSide);
    if (const auto place = isNearest ? beside.FindNearest() : std::nullopt) return *place;
    if (const auto place = beside.Find()) return *place;
  }
  return !around.HaveDistant() ? point : SeenNear(face, {around.bodies}, point, view, instead);
}

QORMathPoint SeenClearly(const Shape& face, const Surroundings& around, const QORMathPoint& point,
                         const QORMathPlane& view) {
  const QORMathPoint seen = SeenNear(face, around, point, view);
  const FaceRoundPoint flat(face, around);
  const auto hidden = face.Is(Kind::Plane) ? flat.HiddenBeside(seen) : std::nullopt;
  if (!hidden) return seen;
  const QORMathPoint other = SeenNear(face, around, *hidden, view);
  return flat.HiddenBeside(other) ? seen : other;
}

QORMathPoint OffOutline(const Shape& face, const Bodies& bodies, const QORMathPoint& point) {
  const bool isFlatOrWall = face.Is(Kind::Plane) || face.IsRoundWall();
  if (!isFlatOrWall || HidingAt(face, bodies, point)) return point;
  const Bodies near = BodiesNear(face, bodies, point, FaceRoundPoint::Sight);
  return FaceRoundPoint(face, {near}).OffOutline(point);
}

}  // namespace host
