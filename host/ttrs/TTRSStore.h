#pragma once

// How TTRS and RGE lie in the store, and what the rest of the host asks of them. They have no father: their document
// keeps them, and whoever stands on one links to it.

#include "model/Feature.h"
#include "ttrs/TTRS.h"

namespace host {

extern const LateType RGEType;
extern const LateType TTRSType;

// Geometry of the part, or the connector of an element in an instance; empty once the geometry is lost.
inline constexpr LinkKey RGEElement{"Element"};
// All RGE, or all TTRS.
inline constexpr ListKey TTRSComponents{"Components"};
inline constexpr LinkKey LinkedTTRS{"LinkedTTRS"};

// The RGE at the leaves of a TTRS, in order, broken ones included.
Features RGEsOf(Feature& ttrs);
// It has no component left, or one of its RGE names no geometry any more.
bool HasLostGeometry(Feature& ttrs);
// The existing TTRS of these components, in any order, else a new one. They are TTRS, RGE or elements of the geometry.
// Null when there are none, or when one of them is nothing of the kind.
Feature* FindOrMakeTTRS(QORDocument& document, const Features& components, QORTTRSKind kind = QORKindUserSurface);
// Deletes the TTRS unless something points at it, and then the components that only it has used.
void ReleaseTTRS(Feature& ttrs);

}  // namespace host
