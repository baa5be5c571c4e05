#pragma once

// A drafting view that gets another plane, or a drawing that gets another view.

#include "drafting/DraftingStore.h"

namespace host {

// The same plane with the other normal and the same up.
QORMathPlane SeenFromBehind(const QORMathPlane& plane);
// The user lays the view elsewhere, with its drawings and its sketch. In a parallel plane they stay where they are in
// space.
void LayView(Feature& draftingView, const QORMathPlane& plane);
// The view has gone along with its support, and so have the drawings that hold on nothing.
void TakeAlong(Feature& draftingView, const QORMathPlane& plane);
// The drawing lies in another plane than before. In a plane that looks another way, the drawing finds a new place.
void SeeAnew(Feature& drawing, const QORMathPlane& former);

}  // namespace host
