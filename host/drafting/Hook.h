#pragma once

#include <optional>
#include <vector>

#include "drafting/Clearance.h"

namespace host {

// Where the drawing hangs in its view: on a dimension line, else at the end of its first arrow, else where it holds
// itself. Nothing for a dimension, and for what has its place beside another drawing.
std::optional<QORMathPoint2D> HookOf(const Feature& drawing);
// The link that says where the drawing belongs: that of a leader, else its own.
const Feature* GuidingLinkOf(const Feature& drawing);
// It stays where it is until it has geometry again.
bool HasLostHold(const Feature& drawing);
// The link from which the drawing takes its angle. A symbol that is lifted off its surface is read level.
const Feature* AngleLinkOf(const Feature& drawing);
// How the view shows a way off geometry, of unit length: upwards where it doesn't.
QORMathVector2D WaySeenIn(const QORMathPlane& plane, const QORMathVector& outward);
// The way off the geometry on which the link holds.
QORMathVector2D WayOffTarget(const Feature& link);
// The same for a drawing without a link, off what its annotation is about, near the point; none when that isn't there.
QORMathVector2D WayOffSupport(const Feature& drawing, const QORMathPoint2D& point);
// For what stands off its hook in that direction: beside it, and on the other side of the hook.
std::vector<Way> WaysAroundHook(const Feature& drawing, const QORMathVector2D& outward);
// The same from straight off its hook, for what has gone aside there.
std::vector<Way> WaysFromStraightOff(const Feature& drawing);
// Further off its surface from where its arrow is square to that, the nearest first. None where any arrow will do, or
// where the user has put the drawing: there its leader has a bend.
std::vector<Way> WaysSquareOff(const Feature& drawing);
// Without a bend that only keeps its arrow square.
bool LeadsStraight(const Feature& drawing);
// To which it stands off its geometry or size; none where it may stand all round its hook.
QORMathVector2D SideOfHook(const Feature& drawing);
// What stands in line with that size, at the end on that side.
Features AtEndOfLine(const Feature& size, const QORMathVector2D& side);
// All places near its hook, the nearest first, on the side to which it stands off its geometry.
std::vector<Way> WaysAllRound(const Feature& drawing);
// Of what stands in line with a dimension: the sine of the angle between its arrow and the line of that.
double SlantToLine(const Feature& drawing);
// It continues that line, as far as a reader can see.
bool PointsAlongLine(const Feature& drawing);
// There it goes further out. Above or below the line, first to the other side of that.
std::vector<Way> WaysThatStayInLine(const Feature& drawing);
// There it stands at the other end of that, also beyond a value.
Way WayFromOtherEnd(const Feature& drawing);
// The same, and then beside the line.
std::vector<Way> WaysInLine(const Feature& drawing);
// The same for a drawing that holds on a link, or further out on the line in which it stands.
std::vector<Way> WaysOnLink(const Feature& drawing);
// Along the surface on which it holds, or further out on the line in which it stands. False when it has got a
// leader instead.
bool StepAsideOnLink(Feature& drawing);
// The same for what others may need no longer: the way back is kept.
void GiveWayOnLink(Feature& drawing);

}  // namespace host
