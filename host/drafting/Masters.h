#pragma once

// A drawing that holds on another one has that as its master.

#include "drafting/DraftingStore.h"

namespace host {

// The drawing on which the link holds; null when that is geometry, or gone.
Feature* MasterBehind(const Feature& link);
// The link by which the drawing itself, else one of its leaders, holds on another annotation; null without a master.
Feature* LinkToMaster(const Feature& drawing);
// The link by which it has its place beside another drawing; null without one.
Feature* OwnLinkToMaster(const Feature& drawing);
// Whether its master alone says where it is, so that it turns with that.
bool IsOneWithMaster(const Feature& drawing);
// The drawing, then all that hangs on it, also by a leader alone.
Features WithHanging(Feature& drawing);
// Whether it is among these, without a look at the others.
bool IsOrHangsOn(const Feature& drawing, const Feature& master);
// The drawings that are linked to an annotation or TTRS, themselves or by a leader: each once, oldest link first.
Features DrawingsLinkedTo(const Feature& target);
// On the line of a dimension, and not on its value or on the box of another drawing.
bool HoldsOnLine(const Feature& link);
// Whether a drawing has its place by that.
bool StandsInLine(const Feature& drawing);
// Whether it has its place by the value, and an arrow to the end of the line.
bool PointsPastValue(const Feature& drawing);
// Between a dimension line that runs upright and a text that begins beside it, below the value.
inline constexpr double GapToLine = 2;
// An annotation lies at the depth of its master.
void SetDepthWithSlaves(Feature& annotation, double depth);

}  // namespace host
