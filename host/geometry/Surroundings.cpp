#include "geometry/Surroundings.h"

#include <algorithm>

namespace host {
namespace {

using Kind = Shape::Kind;

// From where on the sight of the face has to be free. All places along the sight look like one point: a flat face that
// is seen as a line has to be free all the way, or the line would be taken for a joint; of a wall that is seen end on,
// the front shows enough.
double DepthThatCounts(const Shape& face, const QORMathLine& sight) {
  if (face.Is(Kind::Plane) && face.Direction().IsOrthogonal(sight.GetDirection())) return ExtentAlong(face, sight).from;
  return face.IsRoundWall() && face.Direction().IsParallel(sight.GetDirection()) ? ExtentAlong(face, sight).to : 0;
}

// Of a ring that is seen as a line, only the ends show material.
bool IsSeenThroughRing(const Shape& ring, const QORMathLine& sight) {
  return sight.DistanceTo(ring.Centre()) < ring.secondRadius - Resolution;
}

// Points all over the face, from just inside its rim on. Some lie beside a face that isn't a rectangle.
Points PointsAllOver(const Shape& face) {
  constexpr double Shares[] = {0, 0.25, 0.5, 0.75, 1};
  const QORMathVector right = face.frame.GetFirstDirection(), up = face.frame.GetSecondDirection();
  const auto reach = [&](const QORMathVector& way) { return ExtentAlong(face, {face.Origin(), way}); };
  const Extent width = reach(right), height = reach(up), length = reach(face.Direction());
  // Of a ring round a shaft, only the outer half is seen.
  const QORMathVector off = face.Is(Kind::Torus) ? right * width.to : right;
  const auto at = [](const Extent& extent, double share) {
    return extent.from + Narrowest + (extent.to - extent.from - 2 * Narrowest) * share;
  };
  Points points;
  for (const double share : Shares)
    for (const double other : Shares)
      if (face.Is(Kind::Plane))
        points.push_back(face.Origin() + right * at(width, share) + up * at(height, other));
      else if (other < 1)  // a whole turn leads back to the first point
        points.push_back(face.Nearest(face.Origin() + face.Direction() * at(length, share) +
                                      QORMathTransformation(face.Axis(), 2 * QORPI * other) * off));
  return points;
}

// All bodies that a look from the face to that side can meet. Who looks from many points of the face asks only these.
Bodies BodiesBefore(const Shape& face, const Bodies& ofPart, const QORMathVector& side) {
  constexpr double Beside = 10 * Resolution;
  const Box way = BoxOf([&](const QORMathLine& line) {
    const Extent reach = ExtentAlong(face, line);
    const double slope = side * line.GetDirection();
    return Extent{slope < -QORFunctionEpsg() ? -QORMathInfinite : reach.from - Beside,
                  slope > QORFunctionEpsg() ? QORMathInfinite : reach.to + Beside};
  });
  Bodies before;
  std::ranges::copy_if(ofPart, std::back_inserter(before), [&](const Body& body) { return body.box.Touches(way); });
  return before;
}

}  // namespace

bool OtherPart::StandsBefore(const QORMathLine& sight, const Shape* outlined) const {
  if (sight.DistanceTo(centre) >= radius) return false;
  const QORMathLine there(toPart * sight.GetOrigin(), toPart * sight.GetDirection());
  if (!outlined) return RunsIntoMaterial(there, bodies);
  const Shape face = toPart * *outlined;
  return RunsIntoMaterial(there, bodies, &face);
}

bool Surroundings::Hide(const Shape& face, const QORMathPoint& point) const {
  return HidingAt(face, bodies, point) || HidingAt(face, bodies, FrontOf(face, point)) || HideFromAfar(face, point);
}

bool Surroundings::Show(const Shape& face, const QORMathPoint& point) const {
  return face.Holds(point) && !Hide(face, point);
}

bool Surroundings::ShowAnyOf(const Shape& face) const {
  return std::ranges::any_of(PointsAllOver(face), [&](const QORMathPoint& each) { return Show(face, each); });
}

QORMathPoint Surroundings::FrontOf(const Shape& face, const QORMathPoint& point) const {
  if (!face.Is(Kind::Cylinder) || sight.Norm() == 0 || !face.Direction().IsParallel(sight)) return point;
  const QORMathLine line(point, sight);
  double place = ExtentAlong(face, line).to - Narrowest;
  while (place > 0) {
    const Body* hiding = HidingAt(face, bodies, line.GetPoint(place));
    if (!hiding || !AreCoaxial(hiding->outline, face)) return line.GetPoint(place);
    place = std::min(hiding->Along(line).from, place) - Narrowest;
  }
  return point;
}

bool Surroundings::HideFromAfar(const Shape& face, const QORMathPoint& point) const {
  if (!HaveDistant()) return false;
  const QORMathVector outward = face.OutwardAt(point) * (Resolution / 2);
  const QORMathPoint start = point + outward + sight * DepthThatCounts(face, {point + outward, sight});
  // An arrow on the rim of another part, or in the joint of two, would seem to be about these parts.
  const QORMathVector aside =
      (face.Is(Kind::Plane) ? face.frame.GetFirstDirection() + face.frame.GetSecondDirection() : face.Direction()) *
      Resolution;
  const auto isHidden = [&](const QORMathPoint& each) {
    return RunsIntoMaterial({each, sight}, before) || std::ranges::any_of(parts, [&](const OtherPart& part) {
             return part.StandsBefore({each, sight});
           });
  };
  // A face that is seen as a line, in line with a part before it, would be taken for a face of that part.
  const bool isLine = face.Is(Kind::Plane) && face.Direction().IsOrthogonal(sight);
  if (isLine && IsSeenThroughRing(face, {point, sight})) return true;
  return isHidden(start + aside) || isHidden(start - aside) || (isLine && isHidden(start - outward * 2));
}

bool IsSeenFrom(const Shape& face, const Bodies& onFace, const Bodies& ofPart, const std::vector<OtherPart>& others,
                const QORMathVector& side) {
  if (face.Is(Kind::FreeForm)) return true;
  const Bodies before = BodiesBefore(face, ofPart, side);
  const auto isBehindOther = [&](const QORMathPoint& point, const Shape* outlined = nullptr) {
    return std::ranges::any_of(others, [&](const OtherPart& part) {
      return part.StandsBefore({point, side}, outlined);
    });
  };
  const auto isOpen = [&](const QORMathPoint& point) {
    const QORMathVector outward = face.OutwardAt(point), beside = outward * (2 * Resolution);
    return outward * side > -QORFunctionEpsg() && face.Holds(point) && !HidingAt(face, onFace, point) &&
           !RunsIntoMaterial({point + beside, side}, before) && !isBehindOther(point + beside) &&
           !(outward.IsOrthogonal(side) && isBehindOther(point - beside, &face));
  };
  return std::ranges::any_of(PointsAllOver(face), isOpen);
}

bool IsInLineBehind(const Shape& face, const Bodies& ofPart, const QORMathVector& side) {
  const Bodies before = BodiesBefore(face, ofPart, side);
  return std::ranges::all_of(PointsAllOver(face), [&](const QORMathPoint& point) {
    const QORMathVector outward = face.OutwardAt(point);
    return outward.IsOrthogonal(side) && RunsIntoMaterial({point - outward * (2 * Resolution), side}, before, &face);
  });
}

bool IsBehindTwin(const Shape& face, const std::vector<OtherPart>& others, const QORMathVector& side) {
  if (!face.Is(Kind::Cylinder) || !face.Direction().IsParallel(side)) return false;
  return std::ranges::any_of(others, [&](const OtherPart& part) {
    const Shape there = part.toPart * face;
    const QORMathVector sight = part.toPart * side;
    return std::ranges::any_of(part.bodies, [&](const Body& body) {
      return body.isCut == face.hollow && body.outline.Is(Kind::Cylinder) && AreCoaxial(body.outline, there) &&
             QORIsNoLength(body.outline.radius - there.radius) && (body.outline.Centre() - there.Centre()) * sight > 0;
    });
  });
}

bool IsTurnedTowards(const Shape& shape, const QORMathVector& side, double slope) {
  return shape.Dimension() < 2 || shape.Is(Kind::FreeForm) ||
         std::ranges::any_of(PointsAllOver(shape),
                             [&](const QORMathPoint& point) { return shape.OutwardAt(point) * side >= -slope; });
}

}  // namespace host
