#pragma once

// The sizes that drive the curves of a sketch. Each moves its last curve, and nothing else.

#include "geometry/ElementStore.h"

namespace host {

// "QORSketchConstraint"
extern const LateType SketchConstraintType;

namespace constraint {
// Of a line; of a circle; between points, centres and parallel lines; between the directions of two lines.
enum class Kind { Length, Diameter, Distance, Angle };

inline constexpr ChildrenKey OfSketch{"Constraints"};
inline constexpr Attribute<Kind> Measures{"Measures"};
inline constexpr ListKey Elements{"Constrained"};
inline constexpr PartKey Value{"Value"};
}  // namespace constraint

// Puts a new constraint into the sketch of the curves, with the size that they have. False when they have none.
bool Constrain(Feature& made, constraint::Kind kind, const Features& curves);

}  // namespace host
