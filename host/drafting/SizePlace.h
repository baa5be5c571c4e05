#pragma once

// The place of a dimension beside what it measures: its first one, and how it follows that.

#include <optional>

#include "drafting/DimensionFigure.h"
#include "drafting/FindPlace.h"

namespace host {

inline constexpr double DistanceFromGeometry = 10;

// Off the outline of what is round, outside the angle or the chamfer, else above the measured elements or to their
// left.
QORMathPoint2D PlaceBesideFigure(const Feature& dimension, const DimensionFigure& figure);
// Its value goes there, as if it were made now in the view where it is.
void PutBesideFigure(Feature& dimension);
// Rows outside the part; all round a circle; else all round where it is.
Candidates CandidatesForSize(const Feature& dimension);

// Depths in the view: a plane between the first two passes through all that is measured. The middle is that of the
// figure, and counts when there is no such plane.
struct Reach {
  bool Holds(double depth) const;
  Reach FromBehind() const { return {-to, -from, -middle}; }

  double from = 0, to = 0, middle = QORMathInfinite;
};
inline constexpr Attribute<Reach> LastReach{"Reach"};  // that the last update has found

// From now on it stands beside what it measures as it does now.
void KeepPlaceOfSize(Feature& dimension);
// Outside what it measures its value stays at the same distance, inside at the same share, however that grows or turns.
// When that is as it was, the value is where it was. The dimension lies where its plane reaches what it measures.
void FollowFigure(Feature& dimension);
// The former dimension was told a direction in which to measure. On geometry that lies turned, that is turned, too.
void MeasureLike(Feature& dimension, const Feature& former);
// It comes to stand beside what it measures as the former one stood beside the same, or beside something else.
void StandLike(Feature& dimension, const Feature& former);

// The depth of what is measured; nothing when the plane, parallel to the view, passes through all of that.
std::optional<double> DepthToReachFigure(const Feature& dimension, const QORMathPlane& plane);

}  // namespace host
