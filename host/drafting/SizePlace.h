#pragma once

// The place of a dimension beside what it measures: where the dimension stands first, and how it follows the geometry.

#include <optional>

#include "drafting/DimensionFigure.h"
#include "drafting/FindPlace.h"

namespace host {

inline constexpr double DistanceFromGeometry = 10;

// Off the outline of what is round, outside the angle or the chamfer, else above the measured elements or to their
// left.
QORMathPoint2D PlaceBesideFigure(const Feature& dimension, const DimensionFigure& figure);
// Moves the value to that place, as for a dimension that is new in its view.
void PutBesideFigure(Feature& dimension);
// Rows outside the part; for a round element, places all round the centre; else places all round the present one.
Candidates CandidatesForSize(const Feature& dimension);

// The depths in the view, between `from` and `to`, at which a plane passes through all measured elements. When there is
// no such plane, `middle` counts: the depth of the figure's middle.
struct Reach {
  bool Holds(double depth) const;
  Reach FromBehind() const { return {-to, -from, -middle}; }

  double from = 0, to = 0, middle = QORMathInfinite;
};
inline constexpr Attribute<Reach> LastReach{"Reach"};  // that the last update has found

// From now on the dimension stands beside what it measures as it does now.
void KeepPlaceOfSize(Feature& dimension);
// However the measured elements grow or turn, a value outside them stays at the same distance, and one inside at the
// same share. Once the elements are as they were, the value is where it was. The dimension lies at a depth where its
// plane reaches the elements.
void FollowFigure(Feature& dimension);
// The dimension measures in the direction that the former one was told, turned as the new geometry lies to the former
// one.
void MeasureLike(Feature& dimension, const Feature& former);
// The dimension comes to stand beside what it measures as the former one stood beside the same geometry, or beside
// another.
void StandLike(Feature& dimension, const Feature& former);

// The depth of what is measured; nothing when the plane, parallel to the view, passes through all measured elements.
std::optional<double> DepthToReachFigure(const Feature& dimension, const QORMathPlane& plane);

}  // namespace host
