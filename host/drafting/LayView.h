#pragma once

// Planes that show their drawings otherwise than before.

#include "drafting/DraftingStore.h"

namespace host {

// The same plane with the other normal and the same up.
QORMathPlane SeenFromBehind(const QORMathPlane& plane);
// The user lays the view elsewhere, with its drawings and its sketch. In a parallel plane they stay where they are in
// space.
void LayView(Feature& draftingView, const QORMathPlane& plane);
// The view has gone along with its support: what holds on nothing has gone along, too.
void TakeAlong(Feature& draftingView, const QORMathPlane& plane);
// The drawing lies in another plane than before. Where that looks another way, it finds its place there.
void SeeAnew(Feature& drawing, const QORMathPlane& former);

}  // namespace host
