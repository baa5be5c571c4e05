#pragma once

// The link that says where an annotation belongs.

#include "model/Feature.h"

namespace host::zeq {

// The link by which the drawing keeps its distance from the geometry: the link of its first leader or, without leaders,
// the drawing's own. Null without links.
Feature* GuideAmong(const Features& links, const Feature& drawing);
// The guide of an annotation; null for a dimension, and for an annotation that stands on another one.
Feature* GuideOf(const Feature& annotation);
// Whether the annotation has a guide, and the guide leads to geometry.
bool HoldsOnGeometry(const Feature& annotation);
// Puts an annotation as far off its geometry as a new one stands.
void StandLikeNew(const Feature& annotation);

}  // namespace host::zeq
