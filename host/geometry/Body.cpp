#include "geometry/Body.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "geometry/SolidStore.h"

namespace host {
namespace {

using Kind = Shape::Kind;

// A step off a face that is shorter than what a body has to reach into another one.
constexpr double JustBeside = Resolution / 2;

bool IsOfSolid(Feature& element) {
  const Feature* maker = MakerOf(&OriginalOf(element));
  return maker && AddsMaterial(*maker);
}

// The solid in which the face was made: of a hole in a boss, the boss. Null when the face was made in none.
const Feature* SolidWith(Feature& face) {
  const Feature* maker = MakerOf(&face);
  while (maker && !AddsMaterial(*maker)) maker = MakerOf(maker->Get(solid::Support));
  return maker;
}

// Whether the base holds the point of the face. On the rim of the base there still is what lies beside the base, unless
// the face ends there too.
bool HoldsWithinRim(const Shape& base, const QORMathPoint& point, const Shape& face) {
  const QORMathPoint foot = base.frame.Project(point);
  const auto faceGoesOn = [&](const QORMathVector& axis) {
    const QORMathVector outward = axis * std::copysign(2 * Resolution, (foot - base.Centre()) * axis);
    const QORMathPoint further = face.Nearest(point + outward);
    return !base.Holds(foot + outward) && face.Holds(further) && further.DistanceTo(point) > Resolution;
  };
  return base.Holds(foot) && !faceGoesOn(base.frame.GetFirstDirection()) &&
         !faceGoesOn(base.frame.GetSecondDirection());
}

// Whether the section that was taken off an edge holds the point, and the point is off the slope that was left, which
// leads from the first corner of the section to the last.
bool HoldsAtEdge(const Shape& section, const QORMathPoint& point) {
  const QORMathPoint &from = section.corners.front(), &to = section.corners.back(), foot = section.frame.Project(point);
  return section.Holds(foot) && QORMathLine(from, to - from).DistanceTo(foot) > Resolution;
}

// A place behind the point where a cut would have taken the face away. A round wall that ends at the mouth of a cut is
// cut there too.
QORMathPoint JustBehind(const Shape& face, const QORMathPoint& point) {
  const QORMathPoint behind = point - face.OutwardAt(point) * JustBeside;
  if (!face.IsRoundWall()) return behind;
  const double place = face.Axis().GetParameter(point);
  return behind + face.Direction() * (std::clamp(place, JustBeside, face.length - JustBeside) - place);
}

QORMathPoint JustBefore(const Shape& face, const QORMathPoint& point) {
  return point + face.OutwardAt(point) * JustBeside;
}

template <class Condition>
const Body* FindAmong(const Bodies& bodies, Condition condition) {
  const auto found = std::ranges::find_if(bodies, condition);
  return found == bodies.end() ? nullptr : &*found;
}

// Whether a solid fits into the hole. `reach` tells how far the solid extends along a line.
template <class Reach>
bool FitsInto(const Shape& hole, Reach reach) {
  const double radius = std::max(hole.RadiusAt(0), hole.RadiusAt(hole.length)) + Resolution;
  const QORMathVector ways[]{hole.frame.GetFirstDirection(), hole.frame.GetSecondDirection()};
  return std::ranges::all_of(ways, [&](const QORMathVector& way) {
    const Extent extent = reach(QORMathLine(hole.Origin(), way));
    return -radius < extent.from && extent.to < radius;
  });
}

// Whether the solid stands on the face of a recess that was there before the solid. A solid that doesn't fit into a
// hole is drilled, too.
bool StandsInRecess(const Body& solid, Feature& face) {
  const Feature* maker = MakerOf(&OriginalOf(face));
  if (!maker || MakerOf(solid.element)->Number() < maker->Number()) return false;
  const auto reach = [&](const QORMathLine& line) { return solid.Along(line); };
  return maker->Is(PocketType) || maker->Is(SlotType) ||
         (maker->Is(HoleType) && FitsInto(face.Get(element::Geometry), reach));
}

// Whether the cut leaves the solid whole. A solid that is made later stands in the recess, as a boss does in a pocket.
// A hole goes through a later solid, but for a pin that fits into the hole.
template <class Reach>
bool LeavesRoomFor(const Feature& solid, const Body& cut, Reach reach) {
  return solid.Number() > MakerOf(cut.element)->Number() && (!cut.outline.HasAxis() || FitsInto(cut.outline, reach));
}

template <class Condition>
bool IsEmptied(const Body& solid, const Bodies& bodies, Condition holdsPlace) {
  const auto reach = [&](const QORMathLine& line) { return solid.Along(line); };
  return std::ranges::any_of(bodies, [&](const Body& cut) {
    return cut.isCut && holdsPlace(cut) && !LeavesRoomFor(*MakerOf(solid.element), cut, reach);
  });
}

template <class Condition>
bool FillsPlace(const Body& solid, const Bodies& bodies, Condition holdsPlace) {
  return !solid.isCut && holdsPlace(solid) && !IsEmptied(solid, bodies, holdsPlace);
}

// Whether the body reaches the surface of a round face, from within or from without.
bool ReachesSurface(const Body& body, const Shape& face) {
  if (LieOnOneSurface(body.outline, face)) return false;
  const QORMathPoint centre = body.Centre(), onAxis = face.Axis().Project(centre);
  const bool isCoaxial = QORIsNoLength(centre.DistanceTo(onAxis));
  const QORMathVector outward = isCoaxial ? face.frame.GetFirstDirection() : centre - onAxis;
  const double reach = std::max(body.Along({onAxis, outward}).to, body.rim);
  return reach > std::min(face.RadiusAt(0), face.RadiusAt(face.length)) - Resolution;
}

bool OverlapAlong(const Body& body, const Shape& face, const QORMathVector& direction) {
  const QORMathLine line(face.Origin(), direction);
  return body.Along(line).Overlaps(ExtentAlong(face, line));
}

bool OverlapAcross(const Body& body, const Shape& face) {
  return OverlapAlong(body, face, face.frame.GetFirstDirection()) &&
         OverlapAlong(body, face, face.frame.GetSecondDirection());
}

// From where to where the line runs through an endless cylinder.
std::optional<Extent> WithinCylinder(const QORMathLine& line, const QORMathLine& axis, double radius) {
  const QORMathVector off = line.GetOrigin() - axis.Project(line.GetOrigin()),
                      across = line.GetDirection() - axis.GetDirection() * (line.GetDirection() * axis.GetDirection());
  const double slope = across.Norm();
  if (slope < QORFunctionEpsg())
    return off.Norm() < radius + QORFunctionEpsg() ? std::optional(Extent{-QORMathInfinite, QORMathInfinite})
                                                   : std::nullopt;
  const double middle = -(off * across) / slope;
  const double half = std::sqrt(std::max(0.0, radius * radius - off * off + middle * middle));
  return half > 0 ? std::optional(Extent{(middle - half) / slope, (middle + half) / slope}) : std::nullopt;
}

Body AtCorner(Feature& element, Shape corner) {
  const double rim = std::exchange(corner.secondRadius, 0);
  const QORMathVector rise =
      corner.Is(Kind::Plane) ? corner.Direction() * std::exchange(corner.length, 0) : QORMathVector();
  return {&element, corner, rise, corner.hollow, true, rim};
}

std::optional<Body> BodyOf(Feature& element) {
  if (!element.Is(FaceType) || !IsMade(element)) return std::nullopt;
  if (const Shape corner = element.Get(element::Corner); !corner.Is(Kind::Point)) return AtCorner(element, corner);
  const Shape shape = element.Get(element::Geometry);
  if (shape.HasAxis() || shape.Is(Kind::Sphere)) return Body{&element, shape, {}, shape.hollow};
  const double rise = element.Get(element::Rise);
  return rise == 0 ? std::nullopt : std::optional(Body{&element, shape, shape.Direction() * rise, rise > 0});
}

}  // namespace

std::optional<Body> Body::Of(Feature& element) {
  std::optional<Body> body = BodyOf(element);
  if (!body) return body;
  const double beside = body->rim + 2 * Resolution;
  body->box = BoxOf([&](const QORMathLine& line) {
    const Extent reach = body->Along(line);
    return Extent{reach.from - beside, reach.to + beside};
  });
  return body;
}

bool Body::Holds(const QORMathPoint& point, const Shape& face) const {
  if (outline.Is(Kind::Sphere) || outline.Is(Kind::Torus))
    return (outline.Nearest(point) - point) * outline.OutwardAt(point) > Resolution;
  if (!box.Holds(point)) return false;
  const double place = outline.Axis().GetParameter(point), end = outline.length + rise * outline.Direction();
  if (place <= std::min(end, 0.0) || place >= std::max(end, 0.0)) return false;
  if (outline.Is(Kind::Plane)) return isAtEdge ? HoldsAtEdge(outline, point) : HoldsWithinRim(outline, point, face);
  const double off = outline.Axis().DistanceTo(point);
  return rim > 0 ? off > outline.radius + Resolution && off < rim + Resolution
                 : off < outline.RadiusAt(place) - Resolution;
}

Extent Body::Along(const QORMathLine& line) const {
  Extent extent = ExtentAlong(outline, line);
  const double way = rise * line.GetDirection();
  extent.Include({extent.from + way, extent.to + way});
  return extent;
}

QORMathPoint Body::Centre() const { return outline.Centre() + rise * 0.5; }

bool Body::Hides(const Shape& face, const QORMathPoint& point, const Bodies& all) const {
  if (!box.Holds(point)) return false;
  if (isCut) return !wasThereBefore && Holds(JustBehind(face, point), face);
  const QORMathPoint above = JustBefore(face, point);
  return FillsPlace(*this, all, [&](const Body& body) { return body.Holds(above, face); });
}

std::optional<Extent> Body::MetBy(const QORMathLine& line) const {
  if (!box.IsMetBy(line)) return std::nullopt;
  const QORMathPlane& own = outline.frame;
  Extent met = Everywhere;
  const auto cutTo = [&](const QORMathVector& side) {
    return met.CutTo(Along({line.GetOrigin(), side}), line.GetDirection() * side);
  };
  if (outline.HasAxis()) {
    const double radius = Along({outline.Origin(), own.GetFirstDirection()}).to;
    const auto round = WithinCylinder(line, outline.Axis(), radius);
    if (!round) return std::nullopt;
    met = *round;
  } else if (!cutTo(own.GetFirstDirection()) || !cutTo(own.GetSecondDirection())) {
    return std::nullopt;
  }
  return cutTo(own.GetNormal()) ? std::optional(met) : std::nullopt;
}

// Faces aren't cut by later features: those of a hole lie within the solid that it is drilled into.
bool Body::Meets(Feature& face) const {
  if (element == &face) return false;
  if (!isCut && !IsOfSolid(face) && !StandsInRecess(*this, face)) return false;
  const Shape shape = face.Get(element::Geometry);
  if (!OverlapAcross(*this, shape)) return false;
  if (!shape.Is(Kind::Plane)) return OverlapAlong(*this, shape, shape.Direction()) && ReachesSurface(*this, shape);
  const Extent depth = Along(shape.Axis());
  const double beside = isCut ? -JustBeside : JustBeside;
  return depth.from < beside && beside < depth.to;
}

Body Body::BesideFace(Feature& face) const {
  Body body = *this;
  const auto reach = [shape = face.Get(element::Geometry)](const QORMathLine& line) {
    return ExtentAlong(shape, line);
  };
  const Feature* solid = isCut ? SolidWith(face) : nullptr;
  body.wasThereBefore = solid && LeavesRoomFor(*solid, *this, reach);
  return body;
}

Bodies StandingBefore(Feature& face, const Bodies& bodies) {
  const Shape shape = *ShapeOf(&face);
  Bodies before;
  if (shape.Is(Kind::Plane) && IsOfSolid(face))
    std::ranges::copy_if(bodies, std::back_inserter(before), [&](const Body& body) {
      return body.Along(shape.Axis()).from > JustBeside && OverlapAcross(body, shape);
    });
  return before;
}

bool HaveMaterialAt(const Bodies& bodies, const QORMathPoint& point, const Shape* hole) {
  const auto holdsPoint = [&](const Body& body) {
    return body.Holds(point, body.outline) && !(hole && body.isCut && AreCoaxial(body.outline, *hole));
  };
  return std::ranges::any_of(bodies, [&](const Body& body) { return FillsPlace(body, bodies, holdsPoint); });
}

bool RunsIntoMaterial(const QORMathLine& line, const Bodies& bodies, const Shape* outlined) {
  constexpr double Beside = 10 * Resolution;
  std::vector<double> ends{0};
  for (const Body& body : bodies) {
    const auto met = body.MetBy(line);
    if (!met || met->to <= 0) continue;
    // Behind a hole there mostly is material. Then the other bodies needn't be asked where they begin and end.
    if (!outlined && body.isCut && HaveMaterialAt(bodies, line.GetPoint(met->to + Beside))) return true;
    if (met->from > 0) ends.push_back(met->from);
    ends.push_back(met->to);
  }
  std::ranges::sort(ends);
  const Shape* hole = outlined && outlined->hollow ? outlined : nullptr;
  bool isOutside = !outlined;
  for (std::size_t each = 1; each < ends.size(); ++each) {
    const double from = ends[each - 1], to = ends[each];
    if (QORIsNoLength(to - from)) continue;
    const bool isMaterial = HaveMaterialAt(bodies, line.GetPoint((from + to) / 2), hole);
    if (isMaterial && isOutside) return true;
    isOutside |= !isMaterial;
  }
  return false;
}

const Body* CoverAt(const Shape& face, const Bodies& bodies, const QORMathPoint& point) {
  return FindAmong(bodies, [&](const Body& body) { return !body.isCut && body.Hides(face, point, bodies); });
}

const Body* HidingAt(const Shape& face, const Bodies& bodies, const QORMathPoint& point) {
  return FindAmong(bodies, [&](const Body& body) { return body.Hides(face, point, bodies); });
}

}  // namespace host
