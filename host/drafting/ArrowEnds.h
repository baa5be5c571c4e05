#pragma once

#include "drafting/DraftingStore.h"
#include "math/Segment.h"

namespace host {

// Of its arrows that end on geometry.
Features LinksToGeometry(const Feature& drawing);

// How far along its geometry an arrow looks for room, from each of these starts.
inline constexpr double DistancesAlong[] = {0, 7, -7, 14, -14, 21, -21};
// Where the link holds and, if that is elsewhere, opposite on its face: a flange goes on beyond its shaft.
Points2D StartsOnFace(const Feature& link);

// An arrow that ends in the text of another drawing seems to be about that, and one on the line of a size about the
// axis; where another one ends, it can't be told from that. A leader through a hole looks like the centre line of that.
// Where the user has clicked, only the first counts.
bool PointsClearly(const Feature& drawing);
// Its arrows that point at geometry, and don't do so clearly, go to the nearest place on that where they do. The
// drawing goes along with the first one, unless the user has put it there.
void LeadArrowsClear(Feature& drawing);
// The same where only a leader runs through a text, if a place there leads all of it past them.
void LeadPastTexts(Feature& drawing);
// Where a change has brought its arrows and another edge of the part together, they step aside, and the drawing with
// them.
void LeadOffEdges(Feature& drawing);
// Arrows that have stepped aside return to where that has become clear.
void LeadArrowsBack(Feature& drawing);
// Where its arrow tells how a round surface is measured, and the view shows that as a circle, it runs towards the
// centre of that. The drawing stays.
void LeadTowardsCentre(Feature& drawing);
// In the corner at an end of its surface, the arrow of that link could be about the next one. Along the surface, it
// goes well within that.
void LeadOffCorners(Feature& link, const QORMathVector2D& along);

}  // namespace host
