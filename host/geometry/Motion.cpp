/*
 * Applies the move first and then reflects the result in the mirror; planes and shapes are built
 * from the images of their points and directions.
 */
#include "geometry/Motion.h"

#include <algorithm>

namespace host {

QORMathPoint Motion::operator()(const QORMathPoint& point) const {
  const QORMathPoint moved = move * point;
  // Twice the depth, so a point 3 in front of the mirror goes back by 6 and ends 3 behind it.
  return mirror ? moved - mirror->GetNormal() * (2 * mirror->DepthOf(moved)) : moved;
}

QORMathVector Motion::operator()(const QORMathVector& vector) const {
  const QORMathVector moved = move * vector;
  return mirror ? moved - mirror->GetNormal() * (2 * (moved * mirror->GetNormal())) : moved;
}

QORMathPlane Motion::operator()(const QORMathPlane& plane) const {
  return {(*this)(plane.GetOrigin()), (*this)(plane.GetFirstDirection()), (*this)(plane.GetSecondDirection())};
}

// In a mirror, what is swept begins where it ended.
Shape Motion::operator()(const Shape& shape) const {
  if (!mirror) return move * shape;
  Shape image = shape;
  // The image of the end becomes the new start: a sweep of 90 degrees from x to y now begins at
  // the image of y.
  const QORMathVector first = (*this)(shape.frame.To3D(QORMathVector2D(1, 0).Turned(shape.sweep)));
  image.frame = {(*this)(shape.Origin()), first, (*this)(shape.Direction()) ^ first};
  std::ranges::transform(shape.corners, image.corners.rbegin(), *this);
  return image;
}

}  // namespace host
