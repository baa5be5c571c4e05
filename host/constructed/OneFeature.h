#pragma once

// A feature has many names: each piece of its wall, its axis, and the same faces selected in another order.

#include "model/Feature.h"

namespace host {

// False when one of them is null or has lost geometry.
bool AreOneFeature(Feature* a, Feature* b);
// The same for what is located, or locates others: a thread lies where its hole does, and so says nothing of that.
bool HaveOnePlace(Feature* a, Feature* b);
bool HasPlaceWithin(Feature* part, Feature* whole);
// Be it among others, the cylinder of a thread.
bool HoldsThread(Feature& ttrs);
// Whether it is named by its axis or median plane alone.
bool IsMiddle(Feature& ttrs);
// Whether all surfaces of the one belong to the other.
bool LiesWithin(Feature* part, Feature* whole);
bool ShareSurface(Feature* a, Feature* b);
// All TTRS that hold a surface of it, by whichever name, or one of a thread that is cut into it; for a thread, also
// those of the wall there. One that holds several may come again.
Features HoldersWithThreads(Feature& support);

}  // namespace host
