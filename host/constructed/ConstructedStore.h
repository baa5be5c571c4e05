#pragma once

// Constructed geometry in the store. It lies in the coordinates of its set, and has no shape while the geometry that it
// is built on is lost or no longer allows it.

#include "constructed/Constructions.h"
#include "geometry/ElementStore.h"

namespace host {

// "QORConstructedGeometry", a kind of shaped feature; the base of "ZEQPoint", "ZEQLine", "ZEQPlane", "ZEQCircle",
// "ZEQCylinder", "ZEQThread" and "ZEQCurve".
extern const LateType ConstructedType;

namespace constructed {
inline constexpr Attribute<QORConstructionCode> Code{"Code", QORNoConstruction};
inline constexpr LinkKey Source{"Source"};  // the TTRS that the geometry is built on
// The thread feature for a thread, the thread for its pieces, the plane for the circle of a cone.
inline constexpr LinkKey Follows{"Follows"};
inline constexpr LinkKey ReferencedTTRS{"ReferencedTTRS"};  // whose axis a reference cylinder has
inline constexpr ChildrenKey OwnTTRS{"OwnTTRS"};
inline constexpr Attribute<bool> ForDimensions{"ForDimensions"};  // made to measure from, and goes with the last one
// Of a thread: the plane where it begins, the plane where it ends, its axis.
inline constexpr ChildrenKey Pieces{"Pieces"};
}  // namespace constructed

// No members for null, and while some geometry of the TTRS is lost.
Members MembersOf(Feature* ttrs);
// `with` is the plane for the circle of a cone, the reference TTRS for a reference cylinder.
bool CanConstruct(QORConstructionCode code, Feature& ttrs, Feature* with = nullptr);
// The geometry that the TTRS carries already, as it was when it was made: a plane through a line may have been turned
// since.
Feature* FindConstructed(QORConstructionCode code, Feature& ttrs, Feature* reference = nullptr);
// Null, and nothing is made, when the TTRS allows no such geometry.
Feature* Construct(Feature& set, QORConstructionCode code, Feature& ttrs, Feature* with = nullptr);
// Builds the geometry on the TTRS, with its pieces and the ties of their own TTRS.
void BuildOn(Feature& geometry, Feature& ttrs);

// Deletes the TTRS as `ReleaseTTRS` does, and with it the geometry that was made for dimensions and that nothing else
// stands on.
void ReleaseSupport(Feature& ttrs);

// See QORITTRSCGCapability.
bool HoldsImpossibleGeometry(Feature& ttrs);
bool ComesFrom(Feature& ttrs, Feature& geometry);

// What an axis, centre or median plane was constructed as the middle of, or a curve along. Null for any other geometry:
// what lies elsewhere on a feature, or is shared by several, says more than the feature itself.
Feature* SourceOfMiddle(const Feature& geometry);
// The thread geometry on a wall. Null when the TTRS is no threaded wall, or has no such geometry yet. Any piece of a
// split wall finds it.
Feature* ThreadGeometryOn(Feature& wall);

}  // namespace host
