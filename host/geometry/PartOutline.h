#pragma once

#include "geometry/ElementStore.h"

namespace host {

// "QORPartOutline": the box round the solids of a part, or a cylinder when all of them are round about one axis. It is
// written when that changes and not with every face, so it can be an input of whatever stands beside the part.
extern const LateType PartOutlineType;

// That of the part to which the element belongs; null without a solid.
Feature* OutlineAround(Feature& element);
// The same as the element's instance shows it.
std::optional<Shape> ShapeAround(Feature& element);
// The whole part looks as before when it has turned about the axis of that element.
bool SpinsUnseen(Feature& element);

}  // namespace host
