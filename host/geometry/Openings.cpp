/*
 * Works out what bores, recesses and standing bodies take from a planar face, and finds a place on
 * the material beside them. OpeningsOfPart gathers candidates through IsOpening without regard to
 * a face. OpeningIn then decides for one face whether such an element opens there and with which
 * outline. These outlines can be handed to BesideOpenings.
 */
#include "geometry/Openings.h"

#include <algorithm>

#include "component/Text.h"
#include "geometry/Extent.h"
#include "geometry/ProductStore.h"
#include "geometry/SolidStore.h"
#include "parameters/ParameterStore.h"

namespace host {
namespace {

using Kind = Shape::Kind;

// It begins at the face or before that, and leads on into the material.
bool GoesThrough(const Extent& depth) { return depth.from < -QORFunctionEpsg() && depth.to > -QORFunctionEpsg(); }

// An opening across the edge still counts: with radius 5, a centre 4 away from the outline reaches
// the face, while one exactly 5 away only touches it.
bool Reaches(const Shape& face, const QORMathPoint& centre, double radius) {
  return face.WithinOutline(centre).DistanceTo(centre) < radius;
}

bool Reaches(const Shape& face, const Shape& flat) {
  const QORMathPoint centre = flat.Centre();
  // A polygon is measured by the circle about its centre through its first corner, a rectangle of
  // 6 by 8 thus by a radius of 5.
  return Reaches(face, centre, flat.corners.empty() ? flat.radius : flat.corners.front().DistanceTo(centre));
}

bool IsWallOfBore(const Shape& shape) { return shape.hollow && (shape.Is(Kind::Cylinder) || shape.Is(Kind::Cone)); }

std::optional<Shape> MouthOfBore(const Shape& face, const Shape& wall) {
  if (!GoesThrough(ExtentAlong(wall, face.Axis()))) return std::nullopt;
  const QORMathPoint centre = face.Nearest(wall.Origin());
  // Taken where the axis meets the face, since a conical wall has another radius at each depth.
  const double radius = wall.RadiusAt(wall.Axis().GetParameter(centre));
  if (!Reaches(face, centre, radius)) return std::nullopt;
  return Shape::Disc({centre, face.frame.GetFirstDirection(), face.frame.GetSecondDirection()}, radius);
}

// The pocket or slot that has the element, or the original of it, as its floor.
const Feature* RecessAbove(Feature& element) {
  const Feature* maker = MakerOf(&OriginalOf(element));
  const bool isRecess = maker && (maker->Is(PocketType) || maker->Is(SlotType));
  // A recess has walls too; only the face whose name ends in "floor" stands for it.
  return isRecess && Split(WholeOf(element).Name().Utf8(), "/").back() == "floor" ? maker : nullptr;
}

std::optional<Shape> MouthOfRecess(const Shape& face, const Shape& floor, double height) {
  const double low = face.frame.DepthOf(floor.Origin());
  // The directions are parallel, so their product only gives the height its sign. A floor 10 below
  // the face with a height of 10 spans -10 to 0 and opens there; a floor 20 below ends at -10 and
  // doesn't.
  const double high = low + height * (floor.Direction() * face.Direction());
  if (!GoesThrough({std::min(low, high), std::max(low, high)})) return std::nullopt;
  Shape mouth = Shape::Polygon(face.frame, floor.corners);
  // The corners still lie at the depth of the floor and are brought up to the face.
  for (QORMathPoint& corner : mouth.corners) corner = face.Nearest(corner);
  return Reaches(face, mouth) ? std::optional(mouth) : std::nullopt;
}

bool IsEndOfBody(Feature& element, const Shape& shape) {
  const Feature* maker = shape.Is(Kind::Plane) ? MakerOf(&OriginalOf(element)) : nullptr;
  return maker && (maker->Is(PadType) || maker->Is(ShaftType));
}

std::optional<Shape> FootOfBody(const Shape& face, const Shape& end) {
  // Only contact counts: an end that lies above or below the plane of the face takes nothing from
  // it.
  return AreFacing(face, end) && AreCoplanar(face, end) && Reaches(face, end) ? std::optional(end) : std::nullopt;
}

// An arrow on the rim still ends on material.
bool IsWithin(const Shape& opening, const QORMathPoint& point) {
  const QORMathVector outward = (point - opening.Centre()).Normalized();
  return opening.Holds(point) && opening.Holds(point + outward * (2 * Resolution));
}

}  // namespace

bool IsOpening(Feature& element) {
  const std::optional<Shape> shape = element.Is(FaceType) ? ShapeOf(&element) : std::nullopt;
  return shape && (IsWallOfBore(*shape) || RecessAbove(element) || IsEndOfBody(element, *shape));
}

std::optional<Shape> OpeningIn(const Shape& face, Feature& element) {
  const std::optional<Shape> shape = ShapeOf(&element);
  // The helpers below rely on this, as they measure along the normal of a flat face and take the
  // directions as parallel.
  if (!face.Is(Kind::Plane) || !shape || !shape->Direction().IsParallel(face.Direction())) return std::nullopt;
  if (IsWallOfBore(*shape)) return MouthOfBore(face, *shape);
  if (IsEndOfBody(element, *shape)) return FootOfBody(face, *shape);
  const Feature* recess = RecessAbove(element);
  return recess ? MouthOfRecess(face, *shape, MillimetresOf(recess->Get(solid::Depth))) : std::nullopt;
}

Features OpeningsOfPart(const Feature& part) {
  Features openings = AllFacesOf(part);
  std::erase_if(openings, [](Feature* each) { return !IsOpening(*each); });
  return openings;
}

QORMathPoint BesideOpenings(const Shape& face, const std::vector<Shape>& openings, const QORMathPoint& point) {
  const auto openingAt = [&](const QORMathPoint& place) {
    return std::ranges::find_if(openings, [&](const Shape& opening) { return IsWithin(opening, place); });
  };
  const auto opening = openingAt(point);
  if (opening == openings.end()) return point;
  const QORMathPoint centre = opening->Centre();
  // Tried from far to near: round an opening of radius 10, the places lie 15 from its centre, then
  // 12.5, then 11. The first share with a free place decides, even if a smaller one would give a
  // nearer place.
  for (const double share : {1.5, 1.25, 1.1}) {
    std::optional<QORMathPoint> nearest;
    for (const QORMathVector& direction : {face.frame.GetFirstDirection(), face.frame.GetSecondDirection()}) {
      const Extent reach = ExtentAlong(*opening, {centre, direction});
      for (const double end : {reach.to, reach.from}) {
        const QORMathPoint beside = centre + direction * (end * share);
        // A place must be nearer by more than Resolution to replace the former one, so rounding
        // can't decide between equal places and the first one tried stays.
        const bool isNearer = !nearest || beside.DistanceTo(point) < nearest->DistanceTo(point) - Resolution;
        if (isNearer && face.Holds(beside) && openingAt(beside) == openings.end()) nearest = beside;
      }
    }
    if (nearest) return *nearest;
  }
  // No place was free at any share, so the point stays where it was.
  return point;
}

}  // namespace host
