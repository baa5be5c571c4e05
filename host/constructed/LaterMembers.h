#pragma once

// Holes and the like of which an annotation knows nothing, because its pattern has got them later.

#include "model/Feature.h"

namespace host {

// A face of each; for a thread, the wall into which that is cut. None when the annotation leaves out one that was there
// before: it was made for the others alone.
Features LaterMembersBeside(const Feature& annotation);
// What was said of the whole pattern in a part with fewer members is meant of all here, too. Those that the copy leaves
// out count as later ones.
Features LeftOutByImport(const Feature& source, Feature& copy);

}  // namespace host
