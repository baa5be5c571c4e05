#pragma once

#include "geometry/ElementStore.h"

namespace host {

// "QORPartOutline": the box round the solids of a part. It is written when that changes and not with every face, so it
// can be an input of whatever stands beside the part.
extern const LateType PartOutlineType;

// That of the part to which the element belongs; null without a solid.
Feature* OutlineAround(Feature& element);
// The same as the element's instance shows it: a shape with eight corners.
std::optional<Shape> BoxAround(Feature& element);

}  // namespace host
