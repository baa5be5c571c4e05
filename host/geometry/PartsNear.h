#pragma once

#include "geometry/PartOutline.h"

namespace host {

struct PlacedPart {
  PlacedPart(const PartInPlace& place, const Shape& outline);

  PartInPlace place;
  Shape outline;
  QORMathPoint centre;  // of the sphere round it
  double radius;
};
// All parts of the product to which the instance belongs that come that near to the line.
std::vector<PlacedPart> PartsNear(const QORMathLine& line, double distance, const Feature& instance);

}  // namespace host
