#pragma once

#include <set>

#include "geometry/PartOutline.h"

namespace host {

struct PlacedPart {
  PlacedPart(const PartInPlace& place, const Shape& outline);

  PartInPlace place;
  Shape outline;
  QORMathPoint centre;  // of the sphere round it
  double radius;
};
using PartsInPlace = std::set<PartInPlace>;
// Of the product that shows these parts, all that come that near to the line. None beside what no instance shows.
std::vector<PlacedPart> PartsNear(const QORMathLine& line, double distance, const PartsInPlace& parts);

}  // namespace host
