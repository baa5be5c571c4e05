/*
 * Picks the link that places a drawing and the one that turns it, and works out which way leads
 * off the linked geometry. Links of leaders come before the drawing's own position link, and a
 * guiding link must also resolve.
 */
#include "drafting/GuidingLink.h"

#include "drafting/LeaderStore.h"
#include "drafting/LinkTargetInView.h"
#include "drafting/Masters.h"
#include "drafting/SymbolOnSurface.h"
#include "drafting/TextStore.h"

namespace host {

Feature* FirstLinkOf(const Feature& drawing) {
  for (const Feature* leader : drawing.Items(LeadersOf))
    if (Feature* link = LinkOf(*leader)) return link;
  return LinkOf(drawing, PositionLinkType);
}

const Feature* GuidingLinkOf(const Feature& drawing) {
  for (const Feature* leader : drawing.Items(LeadersOf))
    if (const Feature* link = LinkOf(*leader); link && LinkResolves(*link)) return link;
  const Feature* own = LinkOf(drawing, PositionLinkType);
  return own && LinkResolves(*own) ? own : nullptr;
}

// Gives null for a lifted symbol just as for a drawing without an orientation link, so callers
// treat both alike.
const Feature* AngleLinkOf(const Feature& drawing) {
  const Feature* link = LinkOf(drawing, OrientationLinkType);
  const bool isLifted = link && drawing.Is(RoughnessDrawingType) && !MasterBehind(*link) && !StandsOnTarget(*link);
  return isLifted ? nullptr : link;
}

// The length is tested before Normalized: an outward (0, 0, 1) seen in the xy plane shrinks to (0,
// 0), which has no direction.
QORMathVector2D WaySeenIn(const QORMathPlane& plane, const QORMathVector& outward) {
  const QORMathVector2D seen = plane.To2D(outward);
  return seen.Norm() > QORFunctionEpsg() ? seen.Normalized() : QORMathVector2D(0, 1);
}

QORMathVector2D WayOffTarget(const Feature& link) {
  const LinkTargetInView target(link);
  return target.Resolves() ? target.WayOff(target.Held()) : QORMathVector2D(0, 1);
}

}  // namespace host
