#pragma once

#include "model/Feature.h"

namespace host::zeq {

// A reader takes the direction of a zone from the arrow: it ends where the geometry looks that way, and its leader
// leads on in that direction first. Where the view can't show that, the leader runs as any other.
void PointAlongZone(const Feature& tolerance);
// In line with that size, its arrow would tell the direction of the zone, or a zone without one.
bool RunsAlongZone(const Feature& size, const Feature& annotation);

}  // namespace host::zeq
