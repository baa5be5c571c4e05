#pragma once

// The directions in which theoretically exact places are told. Elements and datums are TTRS.

#include "drafting/DimensionFigure.h"
#include "geometry/Shape.h"
#include "model/Feature.h"

namespace host {

using Directions = std::vector<QORMathVector>;

bool IsAmong(const Directions& directions, const QORMathVector& way);
// A plane has a place along its normal, an axis in all directions across it.
bool HasPlaceAlong(const Shape& shape, const QORMathVector& direction);

// Nothing when they aren't two that face each other.
std::optional<DimensionFigure> WidthBetween(Feature& sides);
// A zone with a direction holds only the place along that. In line with the width of a slot or pocket, a frame holds
// the place of that across, and leaves open where along it the slot lies. Elsewhere it holds places in all directions.
bool HoldsPlaceAlong(const Feature& tolerance, Feature& element, const QORMathVector& direction);

// Square to the datum planes and along datum axes and, where these leave it open, the wished ones and square to those.
Directions DirectionsToLocate(const Shape& located, const Features& datums, Directions wished = {});
// Along each side of its part, however that is turned, or last along the line from one datum axis to the next. That
// line comes first where it is square to the part. A datum plane that only turns the part about an axis may be left
// out.
std::vector<Directions> ChoicesToLocate(Feature& geometry, const Features& datums);
// Whether they fix how the part is turned about the first datum axis.
bool KeepFromTurning(const Features& datums);
// Two datum axes side by side turn an element as a plane through both does; of several, those from which it is turned
// least. Null without such axes.
Feature* PlaneThroughAxes(Feature& annotation, const Features& datums, Feature* turned = nullptr);
// The datum plane that does, or else that one. Null when they let the part turn.
Feature* PlaneThatTurns(Feature& annotation, const Features& datums);
// In those that the annotation has begun with, or else with the fewest rounded values.
Directions DirectionsFor(const Feature& annotation, const Features& datums, const Features& elements);
// In which the place of the second datum axis is told from the first. Empty when both are in line with them, or when
// the annotation tells places about the first.
Directions DirectionsBetweenAxes(const Feature& annotation, const Features& datums);
// An exact dimension can't be rounded: whether the elements have even distances in such directions, but not about that
// axis.
bool SuitCoordinates(const Features& datums, Feature* axis, const Features& elements);

// Of the distances that tell the place of the element in those directions, how many are rounded, or can't be told.
std::ptrdiff_t CountRounded(const Directions& directions, const Features& datums, Feature* element);

// How the directions lie goes without saying when they are those of a datum, or the datum axes are in line with them. A
// plane has but its own direction, which an angle tells. Else the place of this datum says it, or its angle if it is a
// plane.
Feature* DatumThatTurns(const Features& datums, const Directions& directions);
// Those of the part, where the place of the circle is told in them, or only they give its spokes an even angle. Empty
// when the datums say how it is turned.
Directions DirectionsToTurnFrom(const Feature& annotation, const Features& datums, Feature* circle,
                                const Directions& spokes);
// The nearest flat side of its part that lies across one of the directions, or null.
Feature* SideAcross(const Directions& directions, Feature* element);

}  // namespace host
