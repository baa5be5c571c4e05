#pragma once

#include <set>

#include "geometry/ElementStore.h"

namespace host {

// Before is before the present update and what has led to that.
enum class Moment { Before, Now };

// The outlines of what comes that near to the line, of all parts that the product shows beside these instances.
std::vector<Shape> OtherPartsNear(const QORMathLine& line, double distance, const std::set<const Feature*>& instances,
                                  Moment moment = Moment::Now);
// Of the parts that have come, gone, moved or changed since then, the outlines at both moments.
std::vector<Shape> OutlinesOfChangedParts(const QORDocument& document);

}  // namespace host
