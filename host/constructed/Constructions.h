#pragma once

// The mathematics of constructed geometry. Each construction gives nothing when its members don't allow it.

#include "constructed/ConstructedGeometry.h"
#include "geometry/Shape.h"

namespace host {

// One shape for each surface, edge or point of a TTRS.
using Members = std::vector<Shape>;
using Built = std::optional<Shape>;

// One shape for the pieces of a surface, that reaches as far as they do together.
Shape Joined(const std::vector<Shape>& pieces);

// All that needs nothing but the members. A cone's plane and circle lie in its middle, and the plane through a line
// stands at a right angle.
Built Construction(QORConstructionCode code, const Members& members);

// At that place on the cone's axis.
Shape PlaneAcross(const Shape& cone, double place);
// Turned about the line, from where it comes closest to being parallel to the plane.
Built PlaneThroughLine(const Members& members, double angle);
// Through the axes or centres of the members. One that lies on the axis itself is the reference, and doesn't count.
Built CylinderAbout(const QORMathLine& axis, Members members);
// The axis that all members share.
std::optional<QORMathLine> CommonAxis(const Members& members);

}  // namespace host
