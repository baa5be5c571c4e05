#pragma once

// Where a dimension stands beside what it measures, and how it follows that.

#include <optional>

#include "math/Math.h"
#include "model/Feature.h"

namespace host {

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
// What has covered the wall under its line may be gone.
void ReturnIntoSight(Feature& dimension);
// What was noted is still found there after the plane was turned, or is seen from behind.
void CarryFooting(Feature& dimension, const QORMathPlane& former, const QORMathPlane& plane);
// It stands here until the figure changes. Then it finds its place anew, from where it was put.
void NoteStance(Feature& dimension);
// It stands there, and hasn't gone with the figure or out of the way since.
bool IsWherePut(const Feature& dimension);
// The former dimension was told a direction in which to measure. On geometry that lies turned, that is turned, too.
void MeasureLike(Feature& dimension, const Feature& former);
// The value comes to stand beside its figure as that of the former dimension stands beside that one's, but off its own
// arrows; in a view from another side, as that of a new one.
void StandLike(Feature& dimension, const Feature& former);
// The same, after its own ends were put on other geometry.
void StandBesideNewFigure(Feature& dimension);

// The depth of what is measured; nothing when the plane, parallel to the view, passes through all of that.
std::optional<double> DepthToReachFigure(const Feature& dimension, const QORMathPlane& plane);

}  // namespace host
