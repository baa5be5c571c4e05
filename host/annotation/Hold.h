#pragma once

// How an annotation holds on geometry, and how it stands off its geometry.

#include "drafting/Standoff.h"
#include "geometry/Shape.h"

namespace host::zeq {

// Where a link holds on geometry, and the way off the geometry there: none on a curve.
struct Hold {
  QORMathPoint point;
  QORMathVector outward;
};
Hold HoldAt(const std::vector<Shape>& shapes, const QORMathPoint& point);
// Where an annotation that had the former hold holds on this TTRS. On a round face, that is on the same side. On a face
// that the annotation would meet only near the rim, where the arrow might mean the next face, it is in the middle.
Hold HoldLike(Feature& ttrs, const Hold& former, const QORMathPlane& view);
// The shapes that the geometry has, or had before it was lost.
std::vector<Shape> FormerShapesOf(Feature& ttrs);
Hold FormerHoldAt(Feature& ttrs, const QORMathPoint& point);
// The former hold of a link. A link that holds on the line of a size takes the wall that is seen before or behind the
// line.
Hold FormerHoldOf(const Feature& link, Feature& ttrs);

Features LinksToGeometryOf(const Feature& drawing);
// The drawing goes to the point with all its links, which keep their distances from the guide.
void HoldAllAt(Feature& annotation, const Feature& guide, const QORMathPoint& point);
// Moves the annotation into a plane that meets the point, unless its own plane meets the geometry anyway.
void BringIntoPlane(Feature& annotation, const Feature& guide, const QORMathPoint& point);
// The user has clicked where the annotation holds on geometry: there its arrow stays.
void StayWhereClicked(const Feature& annotation);

// How the drawing stands off the point that its guide holds.
Standoff StandoffOf(const Feature& drawing, const Feature& guide, const Hold& hold);
// The drawing stands off its present geometry as it stood off the former one. A drawing that comes back to geometry on
// which it stood before keeps that place; any other then finds a place where no texts meet.
void StandLike(Feature& drawing, Feature& guide, const Standoff& former, const Hold& hold, bool comesBack);

}  // namespace host::zeq
