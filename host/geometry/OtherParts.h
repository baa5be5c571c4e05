#pragma once

#include <optional>
#include <set>

#include "geometry/ElementStore.h"

namespace host {

// Before is before the present update and what has led to that.
enum class Moment { Before, Now };

// The outlines of what comes that near to the line, of all parts that the product shows beside these instances.
std::vector<Shape> OtherPartsNear(const QORMathLine& line, double distance, const std::set<const Feature*>& instances,
                                  Moment moment = Moment::Now);
// Nothing while it isn't there.
struct ShapeChange {
  std::optional<Shape> before, now;
};
// Of the outlines of all parts, if any has come, gone, moved or changed.
std::vector<ShapeChange> ChangesOfOutlines(const QORDocument& document);

}  // namespace host
