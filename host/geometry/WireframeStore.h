#pragma once

#include "geometry/ElementStore.h"

namespace host {

extern const LateType PlaneFeatureType;
extern const LateType LineFeatureType;
extern const LateType PointFeatureType;
extern const LateType CableFeatureType;
// Has no element: its own shape is the plane of its first two directions.
extern const LateType AxisSystemType;
// A geometrical set. It has members, as a part has.
extern const LateType FolderType;

// Gives a plane, line or point feature its geometry, which has the feature's name.
void SetWire(Feature& wireframe, const Shape& shape);

}  // namespace host
