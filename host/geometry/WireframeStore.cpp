#include "geometry/WireframeStore.h"

#include "geometry/ProductStore.h"

namespace host {

const LateType PlaneFeatureType{{.name = "PQNPlane", .base = &WireframeType}};
const LateType LineFeatureType{{.name = "PQNLine", .base = &WireframeType}};
const LateType PointFeatureType{{.name = "PQNPoint", .base = &WireframeType}};
const LateType CableFeatureType{{.name = "PQNCable", .base = &WireframeType}};
const LateType AxisSystemType{{.name = "AxisSystem", .base = &MakerType, .keys = {&element::Geometry}}};
const LateType FolderType{{.name = "PQNTool", .keys = {&part::Members}}};

void SetWire(Feature& wireframe, const Shape& shape) {
  if (!ElementFor(&wireframe)) wireframe.Append(maker::Elements, &Feature::Create(*wireframe.Document(), WireType));
  Feature& wire = *ElementFor(&wireframe);
  wire.Set(Alias, wireframe.DisplayName());
  wire.Set(element::Maker, &wireframe);
  wire.Set(element::Geometry, shape);
}

}  // namespace host
