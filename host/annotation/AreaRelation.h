#pragma once

#include <optional>

#include "annotation/RestrictedArea.h"
#include "model/Feature.h"

namespace host::zeq {

// What the second TTRS does to the first. Nothing when one of the two has lost geometry, or has a face whose form isn't
// known.
std::optional<QORZEQAreaRelation> RelationOfAreas(Feature& restricted, Feature& restricting);
// A restricted area whose geometry has moved apart, or has grown over what it was to restrict.
bool RestrictsNothing(const Feature& annotation);
// The annotation was put on a restricted area that restricts nothing any more, has lost the surface around it or was
// deleted.
bool StandsOnFaultyArea(const Feature& annotation);
// The annotations on the area note on which geometry they stand, because the area is about to be deleted.
void LeaveAnnotationsBehind(Feature& area);

}  // namespace host::zeq
