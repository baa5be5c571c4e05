#pragma once

#include "geometry/ElementStore.h"

namespace host {

// The wall of a bore, the floor of a pocket or slot, or the flat end of a body, which may stand on a face.
bool IsOpening(Feature& element);
// What such an element takes away from a planar face; nothing when it has its mouth or stands elsewhere.
std::optional<Shape> OpeningIn(const Shape& face, Feature& element);
Features OpeningsOfPart(const Feature& part);
// The point or, where an opening leaves no material, one beside that.
QORMathPoint BesideOpenings(const Shape& face, const std::vector<Shape>& openings, const QORMathPoint& point);

}  // namespace host
