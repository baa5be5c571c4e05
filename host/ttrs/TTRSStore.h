#pragma once

// How TTRS and RGE lie in the store, and what the rest of the host asks of them. They have no father: their document
// keeps them, and whoever stands on one links to it.

#include "geometry/ReferenceGeometry.h"
#include "model/Feature.h"
#include "ttrs/TTRS.h"

namespace host {

extern const LateType RGEType;
extern const LateType TTRSType;

// Geometry of the document, or the connector of an element in an instance; empty once the geometry is deleted.
inline constexpr LinkKey RGEElement{"Element"};
// All RGE, or all TTRS.
inline constexpr ListKey TTRSComponents{"Components"};
inline constexpr LinkKey LinkedTTRS{"LinkedTTRS"};
// Written on constructed geometry whose shape doesn't tell what it is, such as the cylinder of a thread.
inline constexpr Attribute<QORTTRSCanonicity> DeclaredCanonicity{"DeclaredCanonicity"};

namespace ttrs {
inline constexpr Attribute<bool> Composite{"Composite"};
inline constexpr Attribute<QORTTRSKind> Kind{"Kind"};
inline constexpr Attribute<int> LinkState{"LinkState", -1};
// Computed from the components, and kept when their geometry is lost.
inline constexpr Attribute<QORMmrTTRSClass> Class{"Class", QORClassUnknown};
inline constexpr Attribute<QORTTRSCanonicity> Canonicity{"Canonicity"};
inline constexpr Attribute<QORTTRSRole> Role{"Role", QORRoleSupport};
inline constexpr Attribute<QORFeatureOfSizeStatus> FeatureOfSize{"FeatureOfSize"};
}  // namespace ttrs

QORRGEObject ReferenceOf(const Feature& ttrs);
// The RGE at the leaves of a TTRS, in order, broken ones included.
Features RGEsOf(Feature& ttrs);
// All that have the RGE among their leaves, oldest first.
Features TTRSHolding(const Feature& rge);
// The first member of a pattern, which stands for all; any other TTRS itself.
Feature* TypicalMemberOf(Feature* ttrs);
// All members of a pattern; any other TTRS itself.
Features AlikeMembersOf(Feature* ttrs);
// The TTRS has no component left, or one of its RGE names no geometry any more.
bool HasLostGeometry(Feature& ttrs);
// The same, or other solids cover one of its surfaces: lengths can still be measured to that, but nobody can touch it.
bool HasLostSurface(Feature& ttrs);

// Null for what is no TTRS, and for one that has lost geometry.
Feature* IntactTTRS(QORBaseUnknown* object);
// The RGE of an element or connector in that document; null when it has none.
Feature* FindRGE(const QORDocument& document, const Feature& element);
Feature& FindOrMakeRGE(Feature& element);
// The existing TTRS of these components, else a new one. TTRS make a composite, in which their order counts. RGE and
// elements of the geometry are taken in any order; those on one surface are joined, and several surfaces composed.
// Null when there are none, or when one of them is no geometry of that document.
Feature* FindOrMakeTTRS(QORDocument& document, const Features& components, QORTTRSKind kind = QORKindUserSurface);
// The same for elements that go into one TTRS as they are, whatever surfaces they lie on.
Feature* FindOrMakeFlatTTRS(QORDocument& document, const Features& elements);
// The one surface on which all its faces lie, however far apart; null when they lie on several.
Feature* FindOrMakeSupportOf(Feature& ttrs);
// Always a new composite of the two, which stands in for the surface. Null when they share an element, when one has
// lost its geometry, and for a direction of another document.
Feature* MakeDirectedTTRS(Feature& surface, Feature& direction);
// Always a new one, which takes the place of `replaced` on one annotation and remembers it.
Feature& MakeStandIn(const Features& components, Feature& replaced);
// Of the same kind as `former`, which may be null. While components are lost it is a new one that counts as that did.
Feature* RebuildTTRS(QORDocument& document, const Features& components, const Feature* former);
// Null for what is no geometry of that document.
Feature* FindOrMakeRGE(const QORDocument& document, Feature* geometry);
// False when its geometry is lost.
bool PrepareRespecification(Feature& ttrs, bool anew);
// A user surface to which somebody has given a name.
bool IsNamedSurface(const Feature& ttrs);
// Deletes the TTRS unless something points at it, it is tied to constructed geometry or it is a named surface, and then
// the components that only it has used.
void ReleaseTTRS(Feature& ttrs);

}  // namespace host
