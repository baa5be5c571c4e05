#pragma once

// How an annotation holds on geometry, and how it stands off that.

#include "drafting/Standoff.h"
#include "geometry/Shape.h"

namespace host::zeq {

// Where something holds on geometry, and the way off that: none on a curve.
struct Hold {
  QORMathPoint point;
  QORMathVector outward;
};
Hold HoldAt(const std::vector<Shape>& shapes, const QORMathPoint& point);
// Where something holds on other geometry that has held like that: on the same side of what is round. On a face that is
// reached only near its rim, where it might mean the next one, in the middle.
Hold HoldLike(Feature& ttrs, const Hold& former, const QORMathPlane& view);
// The shapes that the geometry has, or had before it was lost.
std::vector<Shape> FormerShapesOf(Feature& ttrs);
Hold FormerHoldAt(Feature& ttrs, const QORMathPoint& point);
// That of a link, which may hold on the line of a size instead: this lies in its view, and that may pass the wall.
Hold FormerHoldOf(const Feature& link, Feature& ttrs);

Features LinksToGeometryOf(const Feature& drawing);
// The drawing goes there with all its links, which keep their distances from the guide.
void HoldAllAt(Feature& annotation, const Feature& guide, const QORMathPoint& point);
// Into a plane that meets the point, unless its own meets the geometry anyway.
void BringIntoPlane(Feature& annotation, const Feature& guide, const QORMathPoint& point);
// The user has clicked where it holds on geometry: there its arrow stays.
void StayWhereClicked(const Feature& annotation);

// Without the step that has led it aside from others.
Standoff StandoffOf(const Feature& drawing, const Feature& guide, const Hold& hold);
// It takes that step anew or, when it comes back to where it was clear, takes it back.
void StandLike(Feature& drawing, Feature& guide, const Standoff& former, const Hold& hold, bool comesBack);

}  // namespace host::zeq
