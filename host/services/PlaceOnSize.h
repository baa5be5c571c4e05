#pragma once

// In line with the size of a feature, an arrow means the axis or middle plane of that; clearly beside it, the surface.
// What the program puts there is tied to the size. What the user has lined up himself is kept so by `LineOfSize.h`.

#include "drafting/DimensionFigure.h"
#include "model/Feature.h"

namespace host {

// In line with a size, such a tolerance would mean the axis.
bool MeansSurface(Feature& annotation);
// A tolerance of the surface mayn't hang on a size, nor on what hangs on one: there it would mean the axis.
bool MayHangOn(const Feature& master, Feature& annotation);

// In line with the width of a slot or pocket, a new datum on all of that is only the middle plane between the two
// sides, and so needs no direction.
void TakeOnlyWidth(Feature& datum);

// What means the middle between faces is read where their distance can be.
DimensionFigure DemandOfMiddle(Feature& annotation);
// The size in line with which the annotation would mean the axis or middle plane: in the active view, else in any other
// of the set. Null when there is none, for what means neither, and for what says itself that it means an axis.
Feature* SizeToReadWith(Feature& annotation);

// Whether a tolerance on a whole slot or pocket may come in line with the width, and so hold less. One that has held
// all places, or whose source has, goes on doing so.
enum class Narrowing { Allowed, Refused };
// For what has stood as this one does, and for its copies.
Narrowing NarrowingLike(const Feature& annotation);

// A datum or tolerance that means the axis or middle plane of its feature goes to the first size of that in its view,
// if there is one (of a slot or pocket, to its width, unless its datums tell only the place along), and stays in line
// with it from then on. About several features that no "2x" holds together, it points at the size of each. False, and
// nothing changes, for anything else, and for what hangs on another annotation already.
bool PutInLineWithSize(Feature& annotation, Narrowing narrowing = Narrowing::Allowed);

}  // namespace host
