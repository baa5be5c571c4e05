#pragma once

// The link that says where an annotation belongs.

#include "model/Feature.h"

namespace host::zeq {

// The one of these links by which the drawing keeps its distance: that of a leader, from its arrow. Null without links.
Feature* GuideAmong(const Features& links, const Feature& drawing);
// The same of an annotation; null for a dimension, and for one that stands on another annotation.
Feature* GuideOf(const Feature& annotation);
// At a point of its own: a dimension doesn't, nor what stands on another annotation.
bool HoldsOnGeometry(const Feature& annotation);
// An annotation whose arrow ends on geometry stands off that as a new one does.
void StandLikeNew(const Feature& annotation);

}  // namespace host::zeq
