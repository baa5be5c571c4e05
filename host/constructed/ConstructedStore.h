#pragma once

// Constructed geometry in the store. It lies in the coordinates of its set, and has no shape while what it is built on
// is lost.

#include "geometry/ElementStore.h"

namespace host {

// "QORConstructedGeometry", a kind of shaped feature; the base of "ZEQThread", "ZEQPlane", "ZEQLine" and "ZEQCurve".
extern const LateType ConstructedType;

namespace constructed {
inline constexpr LinkKey Source{"Source"};  // the TTRS that it is built on
inline constexpr ChildrenKey OwnTTRS{"OwnTTRS"};
// Of a thread: the plane where it begins, the plane where it ends, its axis.
inline constexpr ChildrenKey Pieces{"Pieces"};
}  // namespace constructed

// Null when the TTRS is no threaded wall, or has none yet.
Feature* ThreadGeometryOn(Feature& wall);
// Null, and nothing is made, when the TTRS has no such geometry.
Feature* ConstructThread(Feature& set, Feature& wall);
Feature* ConstructCurve(Feature& set, Feature& chain);

}  // namespace host
