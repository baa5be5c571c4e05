#pragma once

#include "model/Feature.h"

namespace host::zeq {

// Moves annotations, with those that hang on them, into a view. In a view that looks the same way, an annotation keeps
// its place, and its depth as long as it reaches its geometry from there. In a view that looks another way, an
// annotation that the user hasn't placed stands off its geometry anew. False when an annotation could not go; the
// others have gone then.
bool TransferToView(const Features& annotations, Feature& view);

// The annotation is in another view, and may not leave that.
bool IsBoundElsewhere(const Feature& annotation, const Feature& view);
// The annotation shows a size that can't be read in the view's plane.
bool IsUnreadableIn(const Feature& annotation, const Feature& view);
// The annotation hangs on another one that is not in that view.
bool HangsOutside(const Feature& annotation, const Feature& view);

}  // namespace host::zeq
