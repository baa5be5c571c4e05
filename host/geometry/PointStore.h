#pragma once

#include "geometry/WireframeStore.h"

namespace host {

// "PQNPointCoord": a point feature that three lengths drive.
extern const LateType CoordinatePointType;

namespace coordinate_point {
inline constexpr PartKey X{"X"};
inline constexpr PartKey Y{"Y"};
inline constexpr PartKey Z{"Z"};
inline constexpr Attribute<int> Color{"Color", 0xFFFFFF};
inline constexpr Attribute<int> Symbol{"Symbol", 1};
}  // namespace coordinate_point

}  // namespace host
