#pragma once

#include <optional>

#include "geometry/Body.h"
#include "model/Feature.h"

namespace host {

// Of an RGE: the faces that stand for the bodies which are cut out of its face or stand on it. When such a body
// changes, what holds on the face hears of that.
inline constexpr ListKey BodiesOnFace{"Bodies"};
void FollowBodies(Feature& rge);

// The bodies that meet a face, in the coordinates of the part.
const Bodies& BodiesOn(Feature& face);
// A number that changes whenever a body does that meets the element; 0 without such bodies.
double CheckSumOfBodiesAt(Feature& element);
const Bodies& BodiesIn(const Feature& part);
// All bodies of the part to which the element belongs.
const Bodies& BodiesAround(const Feature& element);
// Who looks at a face from afar: through the instance that shows it, null in its own document. What stands before the
// face without touching it hides that only from him.
using Onlooker = std::optional<const Feature*>;
// Whether something is cut out of the face there, or stands on it.
bool IsCutOrCovered(Feature& face, const QORMathPoint& point);
// The point of the face or, where it is cut away or hidden, one where the view shows it.
QORMathPoint SeenNear(Feature& face, const QORMathPoint& point, const QORMathPlane& view, Onlooker onlooker);
QORMathPoint SeenClearly(Feature& face, const QORMathPoint& point, const QORMathPlane& view, Onlooker onlooker);
// Whether its own part leaves any of the element in sight of who looks from that side; where an instance is given, the
// parts round that too. An edge is seen with a face.
bool IsSeenFrom(Feature& element, const QORMathVector& side, const Feature* instance = nullptr);
// Whether all that is seen of the element lies in line with another piece of its part that stands before it.
bool IsInLineBehind(Feature& element, const QORMathVector& side);
// Whether an equal hole or shaft of another part stands before the element, on the same axis.
bool IsBehindTwin(const Feature& element, const QORMathVector& side, const Feature& instance);
// The same point, or one further within a flat face or a round wall.
QORMathPoint OffOutline(Feature& face, const QORMathPoint& point);
// The shape of the face or, where it stands on another body there, that of the other body's face.
Shape FaceSeenAt(Feature& face, const QORMathPoint& point);
// The shape of the face, with the normal that points out of the part there: where a larger face surrounds it, as a
// shoulder does the end of a thinner shaft, that of the larger one. Nothing where the part has no surface at all.
std::optional<Shape> ShownByPart(const Feature& face, const Shape& shape);

}  // namespace host
