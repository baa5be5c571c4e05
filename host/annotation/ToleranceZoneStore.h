#pragma once

// Where the projected zone and the shifted profile of a tolerance lie, in the coordinates of its set.

#include <optional>

#include "geometry/Shape.h"
#include "model/Feature.h"

namespace host::zeq {

// A zone can't be measured along the axis or the normal of the feature that it holds. Null is no direction.
bool AcceptsZoneDirection(const Feature& tolerance, const Feature* direction);
// The direction in which the width of the zone is measured; zero for a zone without one.
QORMathVector DirectionOfZone(const Feature& tolerance);

// Whether the axis of a projected zone meets the plane at which the zone is to begin. True without such a plane.
bool MeetsReferencePlane(const Feature& tolerance);
// From the origin of the projected zone, the way it runs; on a pattern, that of the last member. Without a plane to
// begin at, the zone begins where the feature does.
std::optional<QORMathLine> AxisOfProjectedZone(const Feature& tolerance);
// A projected zone is drawn as the feature's prolongation; where that isn't round, as wide as the tolerance.
std::optional<double> WidthOfProjectedZone(const Feature& tolerance);
// When the feature, the reference or the view has moved, the sketch of the zone goes back to the axis. The sketch grows
// and shrinks with the diameter of the feature.
void FollowProjectedZone(const Feature& tolerance);

// Takes the sketch of the zone and its dimensions into that drafting view, unless the zone runs out of its plane.
void CarryProjectedZone(const Feature& tolerance, Feature& draftingView);

// How far the profile is shifted; 0 while the shift is tabulated.
double ShiftOfProfile(const Feature& tolerance);
// The outline of the surfaces that the tolerance stands on, shifted.
Points ShiftedProfileOf(const Feature& tolerance);

}  // namespace host::zeq
