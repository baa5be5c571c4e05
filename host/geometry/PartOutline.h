#pragma once

#include "geometry/ElementStore.h"

namespace host {

// "QORPartOutline": the box round the solids of a part, or a cylinder when all of them are round about one axis. The
// outline is written when it changes and not with every face, so it can be an input of whatever stands beside the part.
extern const LateType PartOutlineType;

// A part and the instance that shows it; none in its own document.
using PartInPlace = std::pair<const Feature*, const Feature*>;
// Tells the outline of a feature that adds material to its part.
void NoteSolid(Feature& solid);
// The outline of the part, where the instance shows it. Nothing without a solid.
std::optional<Shape> OutlineOf(const PartInPlace& place);
// The outline of the part to which the element belongs; null without a solid.
Feature* OutlineAround(Feature& element);
// The outline of the part to which the element belongs, where its instance shows the part.
std::optional<Shape> ShapeAround(const Feature& element);
// The faces of each solid of the part to which the element belongs, where its instance shows them.
std::vector<std::vector<Shape>> SolidsAround(const Feature& element);
// Whether the whole part looks the same when it turns about the axis of the element.
bool SpinsUnseen(Feature& element);

}  // namespace host
