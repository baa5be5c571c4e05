#pragma once

#include "drafting/DraftingStore.h"

namespace host {

// Of a drafting view: round all that it holds, with a margin. An empty one gets some room.
void MakeDisplayArea(Feature& view);
void RemoveDisplayArea(Feature& view);

Features DrawingsInDisplayArea(const Feature& view);
// After the view was turned: these still lie within, and what lay there besides. Turning back leads back.
void CarryDisplayArea(Feature& view, const QORMathPlane& former, const Features& shown);

}  // namespace host
