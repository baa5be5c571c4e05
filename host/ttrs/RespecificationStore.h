#pragma once

#include "model/Feature.h"
#include "ttrs/Classification.h"

namespace host {

// Gives the TTRS its parameters, filled from what the geometry is. Parameters that are there already stay, unless
// `anew`.
void PrepareRespecification(Feature& ttrs, const Nature& geometry, bool anew);
// The parameters of a TTRS that stands in for another are always what its own geometry is.
void FollowWithParameters(Feature& ttrs, const Nature& geometry);
void ResetRespecification(Feature& ttrs);
void MarkAsOtherGeometry(Feature& ttrs);
// What the geometry is, changed by what the user has declared the TTRS to be.
Nature Respecified(const Feature& ttrs, Nature geometry);
// The shape of a TTRS that was declared a point, sphere, line, cylinder or plane; nothing for any other feature.
std::optional<Shape> RespecifiedShapeOf(const Feature& ttrs);
// The declared shape, unless the TTRS only stands in for another.
std::optional<Shape> ShapeByNumbers(const Feature& ttrs);

}  // namespace host
