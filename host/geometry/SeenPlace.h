#pragma once

#include "geometry/Body.h"

namespace host {

// The point of the face or, where these bodies leave no material to see, another one at which an arrow tells in that
// view which face it means.
QORMathPoint SeenNear(const Shape& face, const Bodies& bodies, const QORMathPoint& point, const QORMathPlane& view);
// The same where any point will do: not close to these bodies either, where the arrow could be about them.
QORMathPoint SeenClearly(const Shape& face, const Bodies& bodies, const QORMathPoint& point, const QORMathPlane& view);
// The same point or, near the outline of a flat face, one that is well within that.
QORMathPoint OffOutline(const Shape& face, const Bodies& bodies, const QORMathPoint& point);

}  // namespace host
