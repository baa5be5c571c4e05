#pragma once

#include "geometry/Shape.h"
#include "model/Feature.h"

namespace host {

// Of an RGE: the walls and floors of what is cut into its planar face, and the ends of what stands on that. They are
// its inputs, so that what holds on the face hears when they change.
inline constexpr ListKey FaceOpenings{"Openings"};
void FollowOpenings(Feature& rge);

// In the coordinates of the part. What the openings take away from a face; and the point of the face or, where they
// leave no material, one beside that.
const std::vector<Shape>& OpeningsIn(const Feature& face);
QORMathPoint BesideOpenings(const Feature& face, const QORMathPoint& point);
// The face itself or, where it stands on another body there, the face of that.
Shape FaceSeenAt(const Feature& face, const QORMathPoint& point);

}  // namespace host
