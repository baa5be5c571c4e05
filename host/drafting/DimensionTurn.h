#pragma once

// How a dimension knows that what it measures has turned in its view.

#include "drafting/Turn.h"
#include "model/Feature.h"

namespace host {

// How the geometry has turned since this was asked last. What is round looks as before when it has turned about its own
// axis, and hasn't turned then.
Turn TakeTurn(Feature& dimension, bool isInPlace);
void NoteSight(Feature& dimension);
// It is seen as it was when it was noted first, whatever turns lie between.
void RenewSight(Feature& dimension);
Sight SightOf(const Feature& dimension);
Sight LastSightOf(const Feature& dimension);
// The view shows the geometry from another side, or the dimension measures other geometry.
void ForgetSight(Feature& dimension);
// The view itself was turned.
void CarrySight(Feature& dimension, const Turn& turn);

}  // namespace host
