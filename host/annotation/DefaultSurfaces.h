#pragma once

#include "model/Feature.h"

namespace host::zeq {

// False for a tolerance of form on geometry that can't have that form, such as the flatness of a cylinder.
bool CanHaveFormOf(const Feature& annotation, Feature& support);

// A default tolerance of form that lists a surface which can't have that form. With a support, only that one counts.
bool ListsUnsuitableSurface(const Feature& annotation, Feature* support);

// Whether both find their surfaces themselves, and find the same.
bool SearchAlike(const Feature& a, const Feature& b);
// The others of its set that do so.
Features SearchingLike(const Feature& annotation);

}  // namespace host::zeq
