#pragma once

// A feature has many names: each piece of its wall, its axis, and the same faces selected in another order.

#include "math/Math.h"
#include "model/Feature.h"

namespace host {

// A part or assembly has each of its features once, in however many instances and products it stands.
enum class Scope { Instance, Part };

// False when one of them is null or has lost geometry.
bool AreOneFeature(Feature* a, Feature* b, Scope scope = Scope::Instance);
// The same for what is located, or locates others: a thread lies where its hole does, and so says nothing of that.
bool HaveOnePlace(Feature* a, Feature* b, Scope scope = Scope::Instance);
bool HasPlaceWithin(Feature* part, Feature* whole, Scope scope = Scope::Instance);
// Be it among others, the cylinder of a thread.
bool HoldsThread(Feature& ttrs);
// The same for an edge or a corner.
bool HoldsEdge(Feature& ttrs);
// The same as the first for two sizes that may be taken at edges and corners.
struct Sized {
  Feature* support;
  QORMathVector direction;
};
bool AreOneAtEdges(const Sized& a, const Sized& b, Scope scope = Scope::Instance);
// Whether it is named by its axis or median plane alone.
bool IsMiddle(Feature& ttrs);
// Whether all surfaces of the one belong to the other.
bool LiesWithin(Feature* part, Feature* whole, Scope scope = Scope::Instance);
bool ShareSurface(Feature* a, Feature* b, Scope scope = Scope::Instance);
// All TTRS that hold the element: in one instance, or in its part and wherever that is shown.
Features HoldersOf(Feature& element, const Feature* instance, Scope scope = Scope::Instance);
// All TTRS that hold a surface of it, by whichever name. One that holds several may come again.
Features HoldersOfSurfacesOf(Feature& support, Scope scope = Scope::Instance);
// The same with those of a thread that is cut into it or, for a thread, of the wall there.
Features HoldersWithThreads(Feature& support, Scope scope = Scope::Instance);
// And with those that hold its edges and corners.
Features HoldersAround(Feature& support, Scope scope = Scope::Instance);

}  // namespace host
