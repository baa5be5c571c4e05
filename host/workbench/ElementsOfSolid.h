#pragma once

// The elements of a hole, pad ... or of one member of a pattern.

#include "model/Feature.h"

namespace host {

// On which a thread, an axis ... was constructed. What stands on several surfaces, or is one itself, stands for itself.
Feature* SurfaceUnder(Feature* geometry);

// The element of the feature that a pattern has repeated.
Feature& ModelOf(Feature& element);
// The hole, pad ... that has made the element or its model; null for anything else.
Feature* SolidBehind(Feature& elementOrSolid);
// The element of that name in the same solid or member.
Feature* NamedBeside(Feature& element, const QORUnicodeString& name);
// The one that stands for the solid or member; null for anything else.
Feature* FirstBeside(Feature& elementOrSolid);
// The round one among some of its elements, or else the wall of the solid or member; null without any.
Feature* StepAmong(const Features& elements, Feature& first);

}  // namespace host
