#pragma once

#include "geometry/ElementStore.h"

namespace host {

// "WeldSeam": a feature of a part that owns annotations. Editing, repairing and deleting them asks it first.
extern const LateType WeldSeamType;

namespace seam {
inline constexpr LinkKey Edge{"Edge"};
inline constexpr ListKey Annotations{"Annotations"};
inline constexpr Attribute<int> Type{"WeldType", 1};
// Why its annotations may not be edited; empty when they may.
inline constexpr Attribute<QORUnicodeString> Objection{"Objection"};
}  // namespace seam

}  // namespace host
