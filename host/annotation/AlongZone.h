#pragma once

#include "model/Feature.h"

namespace host::zeq {

// A reader takes the direction of a zone from the arrow: the arrow ends where the geometry looks that way, and its
// leader leads on in that direction first. Where the view can't show the direction, the leader runs as any other.
void PointAlongZone(const Feature& tolerance);
// Whether the arrow of the annotation, in line with the size, tells the direction of its zone. True also when there is
// no direction to tell.
bool RunsAlongZone(const Feature& size, const Feature& annotation);

}  // namespace host::zeq
