#pragma once

#include <set>

#include "geometry/ElementStore.h"

namespace host {

// The outlines of what comes that near to the line, of all parts that the product shows beside these instances.
std::vector<Shape> OtherPartsNear(const QORMathLine& line, double distance, const std::set<const Feature*>& instances);

}  // namespace host
