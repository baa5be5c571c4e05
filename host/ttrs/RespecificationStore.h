#pragma once

#include "model/Feature.h"
#include "ttrs/Classification.h"

namespace host {

// Gives the TTRS its parameters, filled from what the geometry is. Those that it has stay, unless `anew`.
void PrepareRespecification(Feature& ttrs, const Nature& geometry, bool anew);
// The parameters of a TTRS that stands in for another are always what its own geometry is.
void FollowWithParameters(Feature& ttrs, const Nature& geometry);
void ResetRespecification(Feature& ttrs);
void MarkAsOtherGeometry(Feature& ttrs);
// What the geometry is, changed by what the user has said of it.
Nature Respecified(const Feature& ttrs, Nature geometry);
// Of a TTRS that was declared a point, sphere, line, cylinder or plane; nothing for any other feature.
std::optional<Shape> RespecifiedShapeOf(const Feature& ttrs);
// The same, unless the TTRS only stands in for another.
std::optional<Shape> ShapeByNumbers(const Feature& ttrs);

}  // namespace host
