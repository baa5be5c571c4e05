#pragma once

#include "model/Feature.h"

namespace host::zeq {

// Moves annotations, with those that hang on them, into a view. What the program has placed stands there as if it were
// made now, if it is a dimension, or points at a hole that the view shows from another side. All else keeps its place
// beside what it is linked to and, where the view looks the same way, its depth as long as that reaches it. False when
// one could not go; the others have gone then.
bool TransferToView(const Features& annotations, Feature& view);

// The annotation may not leave its view.
bool IsBoundElsewhere(const Feature& annotation, const Feature& view);
// Its size can't be read in the view's plane.
bool IsUnreadableIn(const Feature& annotation, const Feature& view);
// The annotation hangs on another one that is not in that view.
bool HangsOutside(const Feature& annotation, const Feature& view);

}  // namespace host::zeq
