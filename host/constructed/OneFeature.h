#pragma once

// A feature has many names: each piece of its wall, its axis, and the same faces selected in another order.

#include "model/Feature.h"

namespace host {

// Whether the two supports are the same feature. False when one of them is null or has lost geometry.
bool AreOneFeature(Feature* a, Feature* b);
// Whether the two supports lie at one place, as a thread and its hole do.
bool HaveOnePlace(Feature* a, Feature* b);
bool HasPlaceWithin(Feature* part, Feature* whole);
// Whether the TTRS holds the cylinder of a thread, be it among other surfaces.
bool HoldsThread(Feature& ttrs);
// Whether the TTRS names its geometry by the axis or median plane alone.
bool IsMiddle(Feature& ttrs);
// Whether all surfaces of the part belong to the whole.
bool LiesWithin(Feature* part, Feature* whole);
bool ShareSurface(Feature* a, Feature* b);
// All TTRS that hold a surface of the support, by whichever name, or a thread that is cut into it; for a thread, also
// those that hold the wall there. A TTRS that holds several of these may come several times.
Features HoldersWithThreads(Feature& support);

}  // namespace host
