#pragma once

#include "drafting/DraftingStore.h"

namespace host {

// The link of the drawing's first arrow that has one, else its own.
Feature* FirstLinkOf(const Feature& drawing);
// The same among the links whose targets are there: it says where the drawing belongs.
const Feature* GuidingLinkOf(const Feature& drawing);
// The link from which the drawing takes its angle. A symbol that is lifted off its surface is read level.
const Feature* AngleLinkOf(const Feature& drawing);
// How the view shows a way off geometry, of unit length: upwards where the view looks along that way.
QORMathVector2D WaySeenIn(const QORMathPlane& plane, const QORMathVector& outward);
// The way off the geometry on which the link holds.
QORMathVector2D WayOffTarget(const Feature& link);

}  // namespace host
