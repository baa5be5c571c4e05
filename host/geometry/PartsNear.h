#pragma once

#include <optional>
#include <set>

#include "geometry/PartOutline.h"

namespace host {

// Before is before the present update and what has led to that.
enum class Moment { Before, Now };

struct PlacedPart {
  PlacedPart(const PartInPlace& place, const Shape& outline);

  PartInPlace place;
  Shape outline;
  QORMathPoint centre;  // of the sphere round it
  double radius;
};
using PartsInPlace = std::set<PartInPlace>;
// Of the product that shows these parts, all that come that near to the line. None beside what no instance shows.
std::vector<PlacedPart> PartsNear(const QORMathLine& line, double distance, const PartsInPlace& parts,
                                  Moment moment = Moment::Now);
// Of all parts that the document shows, with a solid each. The moment counts for those of a product.
std::vector<Shape> OutlinesIn(const QORDocument& document, Moment moment = Moment::Now);
// Nothing while it isn't there.
struct ShapeChange {
  std::optional<Shape> before, now;
};
// Of the outlines of all parts, if any has come, gone, moved or changed.
std::vector<ShapeChange> ChangesOfOutlines(const QORDocument& document);

}  // namespace host
