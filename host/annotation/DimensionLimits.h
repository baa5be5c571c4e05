#pragma once

// The type and the limits of a semantic dimension.

#include <optional>

#include "annotation/DimensionKinds.h"
#include "annotation/DimensionStore.h"
#include "annotation/FitClasses.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionText.h"

namespace host::zeq {

bool IsDimensionType(int code);
bool IsAngular(const Feature& dimension);
// The type says whether the limits are angles or lengths; a change from the one to the other makes them anew, at 0.
void SetTypeOfDimension(Feature& dimension, int code);

// The value that its drawing measures, in millimetres or radians; nothing without a drawing.
std::optional<double> ValueOfDimension(const Feature& dimension);

Limits LimitsOf(const Feature& dimension);
// In millimetres or radians.
double SingleLimitOf(const Feature& dimension);
// The given limits become those that count.
void SetLimitsOf(Feature& dimension, const Limits& limits);
void SetSingleLimitOf(Feature& dimension, const SingleLimit& limit);
// Gives any dimension these limits, and draws them at once. A non-semantic dimension has limits in its drawing alone.
void GiveLimits(Feature& dimension, const Limits& limits);
// The dimension shows its geometry by another size: `scale` times the former one, and a constant more. The limits, also
// those of a drawing alone, go on admitting the same parts.
void RestateLimits(Feature& dimension, double scale, double constant = 0);

// Whether the dimension is the diameter of something round, or the width between faces or edges that lie opposite each
// other: not the distance of two axes or steps, nor a radius or an angle. While the geometry of a distance is lost, the
// distance counts as a width.
bool IsOnFeatureOfSize(const Feature& dimension);
// The tolerance class is that of a hole, and stands on a shaft, or the other way round.
bool HasClassOfOtherSide(const Feature& dimension);
// The limits of its tolerance class at its size. Nothing when there are none.
std::optional<Limits> TabulatedLimitsOf(const Feature& dimension);
// The limits in numbers, also when a tolerance class or a general tolerance states them. Nothing when the class has
// none at the size of the dimension.
std::optional<Limits> LimitsInNumbersOf(const Feature& dimension);

bool IsOriented(const Feature& dimension);
bool IsOrientedType(int code);
// The one of its two supports from which an oriented dimension is measured: the first, until another was chosen. Null
// without two supports.
Feature* BasedSupportOf(const Feature& dimension);

// Writes the limits that count into the drawing; a basic dimension has a box instead.
void RedrawDimension(Feature& dimension);
// The parameters that drive the dimension. None while the dimension shows another size than they tell, as over the far
// side of a hole or along a direction.
Features DrivingParametersOf(Feature& dimension);
// Limits that agree with the driving parameter go on following the parameter. Limits that the user has set otherwise
// stay.
void FollowTolerance(Feature& dimension);
// The update of any dimension.
void FollowPart(Feature& dimension);
// The update of a toleranced dimension. A general tolerance and a thread follow the geometry, all signs the standard;
// limits that were typed wait until the dimension is regenerated.
void FollowSize(Feature& dimension);

}  // namespace host::zeq
