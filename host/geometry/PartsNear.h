#pragma once

#include "geometry/PartOutline.h"

namespace host {

struct PlacedPart {
  PlacedPart(const PartInPlace& place, const Shape& outline);

  PartInPlace place;
  Shape outline;
  QORMathPoint centre;  // of the sphere round the outline
  double radius;
};
// All parts of the instance's product that come nearer to the line than the distance.
std::vector<PlacedPart> PartsNear(const QORMathLine& line, double distance, const Feature& instance);

}  // namespace host
