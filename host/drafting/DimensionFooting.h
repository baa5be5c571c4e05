#pragma once

// Where a dimension stands beside what it measures.

#include <array>
#include <optional>

#include "drafting/DimensionFigure.h"
#include "drafting/Turn.h"
#include "model/Feature.h"

namespace host {

// The measured figure as its view shows it: a box along the measured direction, an arc, or a full circle.
struct Footing {
  // Where a point comes to lie that keeps its place beside the figure: outside at the same distance, inside at the same
  // share. The way back leads back.
  QORMathPoint2D Carry(const QORMathPoint2D& point, const Footing& to, const Turn& turn = {}) const;
  // After the plane was turned, or is seen from behind.
  Footing SeenIn(const QORMathPlane& former, const QORMathPlane& plane) const;
  // A value that is carried here from the other one stays above what it measures, or to the left of that, as it is
  // read.
  Footing ReadLike(const Footing& other) const;
  // The same box, told along its next side, counter-clockwise.
  Footing FromNextSide() const;

  QORMathPoint2D origin;  // a corner of the box; the centre of what is round
  QORMathVector2D along;  // the measured direction, or towards the middle of the arc; a full circle has none
  double length = -1;     // of the box, along that direction; the radius of what is round, but none for an angle
  double width = 0;       // of the box, to the left of that direction
  double opening = 0;     // half that of an arc
  double reach = 0;       // of the legs of an angle, from its vertex
  double isAskew = 0;     // 1 while the view shows the size askew, so that the value only goes along with the middle
};

// Of what it measures and, when it stands beside the part, of that. Nothing while an element is lost or the view shows
// nothing of the measured direction.
std::optional<Footing> FootingOf(const Feature& dimension);
// Of what it measures alone.
std::optional<Footing> FootingOfFigure(const Feature& dimension);
QORMathPoint2D MiddleOf(const Footing& footing);
inline QORMathVector2D LeftOf(const QORMathVector2D& direction) { return {-direction.y, direction.x}; }

// Depths in the view: a plane between the first two passes through all that is measured. The middle is that of the
// figure, and counts when there is no such plane.
struct Reach {
  bool Holds(double depth) const;

  double from = 0, to = 0, middle = QORMathInfinite;
};

inline constexpr Attribute<Reach> LastReach{"Reach"};  // that the last update has found
// From now on it stands as it does now beside what it measures now.
void PutHere(Feature& dimension);
// The view shows the geometry from another side.
void ForgetSight(Feature& dimension);
// The value keeps its place along and across the figure, and the dimension lies where its plane reaches that.
void FollowFigure(Feature& dimension);
// What was noted is still found there after the plane was turned, or is seen from behind.
void CarryFooting(Feature& dimension, const QORMathPlane& former, const QORMathPlane& plane);
// It stands here until the figure changes. Then it finds its place anew, from where it was put.
void NoteStance(Feature& dimension);
// It stands there, and hasn't gone with the figure or out of the way since.
bool IsWherePut(const Feature& dimension);
// The value comes to stand beside its figure as that of the former dimension stands beside that one's, but off its own
// arrows; in a view from another side, as that of a new one.
void StandLike(Feature& dimension, const Feature& former);
// The same, after its own ends were put on other geometry.
void StandBesideNewFigure(Feature& dimension);

// The depth of what is measured; nothing when the plane, parallel to the view, passes through all of that.
std::optional<double> DepthToReachFigure(const Feature& dimension, const QORMathPlane& plane);
// Where its two extension lines begin: at the outline of what they come from.
std::array<QORMathPoint2D, 2> StartsOfExtensionLines(const Feature& dimension);

}  // namespace host
