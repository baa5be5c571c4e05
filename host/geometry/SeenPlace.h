#pragma once

// Where on a face an arrow tells which face it means.

#include "geometry/Surroundings.h"

namespace host {

// The point of the face or, where it is cut away or hidden, another one at which an arrow tells in that view which face
// it means. A face that is hidden all over by what doesn't touch it is seen as if that weren't there.
QORMathPoint SeenNear(const Shape& face, const Surroundings& around, const QORMathPoint& point,
                      const QORMathPlane& view);
// The same where any point will do: not close to a body that hides the face either, where the arrow could be about the
// body.
QORMathPoint SeenClearly(const Shape& face, const Surroundings& around, const QORMathPoint& point,
                         const QORMathPlane& view);
// The same point or, near the outline of a flat face or the end of a round wall, one that is well within the face.
QORMathPoint OffOutline(const Shape& face, const Bodies& bodies, const QORMathPoint& point);

}  // namespace host
