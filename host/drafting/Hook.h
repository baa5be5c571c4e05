#pragma once

#include <optional>
#include <vector>

#include "drafting/DraftingStore.h"

namespace host {

// Where the drawing hangs in its view: on a dimension line, else at the end of its first arrow, else where it holds
// itself. Nothing for a dimension, and for what has its place beside another drawing.
std::optional<QORMathPoint2D> HookOf(const Feature& drawing);
// The link that says where the drawing belongs: that of a leader, else its own.
const Feature* GuidingLinkOf(const Feature& drawing);
// The link from which the drawing takes its angle. A symbol that is lifted off its surface is read level.
const Feature* AngleLinkOf(const Feature& drawing);
// How the view shows a way off geometry, of unit length: upwards where it doesn't.
QORMathVector2D WaySeenIn(const QORMathPlane& plane, const QORMathVector& outward);
// The way off the geometry on which the link holds.
QORMathVector2D WayOffTarget(const Feature& link);
// The same for a drawing without a link, off what its annotation is about, near the point; none when that isn't there.
QORMathVector2D WayOffSupport(const Feature& drawing, const QORMathPoint2D& point);

}  // namespace host
