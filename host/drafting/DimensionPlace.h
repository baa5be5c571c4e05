#pragma once

// Where the program puts a dimension until the user places it.

#include "drafting/Clearance.h"
#include "drafting/DimensionFigure.h"
#include "model/Feature.h"

namespace host {

// Off the outline of what is round, outside the angle or the chamfer, else above the measured elements or to their
// left.
QORMathPoint2D PlaceBesideFigure(const Feature& dimension, const DimensionFigure& figure);
// It goes further off what it measures, until it covers nothing else.
void StepFurtherOff(Feature& dimension);
// Its value goes along its line, or round the centre of that, until no line of another one runs through it, and off the
// edges and holes of the part or, at worst, onto these. False when there is no such place. That of an angle stays.
bool SlideOffLines(Feature& dimension, OnPart onPart);
// Over what it measures it goes beside the arrows that have to stay there, also where there is little room.
void SlideOffArrows(Feature& dimension);
// A value beyond its line goes to the other end of that, if it is clear there.
bool ChangeEnds(Feature& dimension);
// Where a diameter that is seen from the side can't be told from a width on the same line, it goes past the part.
void LeaveSharedLine(Feature& dimension);
// Its value goes there, as if it were made now in the view where it is.
void PutBesideFigure(Feature& dimension);

}  // namespace host
