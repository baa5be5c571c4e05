#pragma once

// The size of what is round, drawn across its wall, which is seen from the side.

#include <optional>

#include "geometry/Extent.h"
#include "model/Feature.h"

namespace host {

// Whether the wall is seen under its line; not where that stands off the wall, or on what covers it and would be read
// as the size of that.
bool ShowsWall(const Feature& dimension);
// How far the wall is seen from there on, along a direction in which the view shows the axis.
std::optional<Extent> RoomOnWall(const Feature& dimension, const QORMathVector2D& along);
// To the nearest place where the wall is seen; none where that is so already, or nowhere.
QORMathVector2D WayIntoSight(const Feature& dimension, const QORMathPoint2D& foot);

}  // namespace host
