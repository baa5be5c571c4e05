#pragma once

// A drawing that holds on another one has the other one as its master.

#include "drafting/DraftingStore.h"

namespace host {

// The drawing on which the link holds; null when that is geometry, or gone.
Feature* MasterBehind(const Feature& link);
// The link by which the drawing itself, else one of its leaders, holds on another annotation; null without a master.
Feature* LinkToMaster(const Feature& drawing);
// The link by which the drawing has its place beside another drawing; null without one.
Feature* OwnLinkToMaster(const Feature& drawing);
// Whether the master alone says where the drawing is, so that the drawing turns with its master.
bool IsOneWithMaster(const Feature& drawing);
// The drawing, then all that hangs on it, also by a leader alone.
Features WithHanging(Feature& drawing);
// Whether the drawing is the master, or hangs on it, also through other drawings.
bool IsOrHangsOn(const Feature& drawing, const Feature& master);
// The drawings that are linked to an annotation or TTRS, themselves or by a leader: each once, oldest link first.
Features DrawingsLinkedTo(const Feature& target);
// Whether the link holds on the line of a dimension, and not on its value or on the box of another drawing.
bool HoldsOnLine(const Feature& link);
// Whether the drawing has its place by the line of a dimension.
bool StandsInLine(const Feature& drawing);
// Whether the drawing has its place by the value of a dimension, and an arrow to the end of the dimension line.
bool PointsPastValue(const Feature& drawing);
// Between a dimension line that runs upright and a text that begins beside it, below the value.
inline constexpr double GapToLine = 2;
// Sets the depth of the annotation, and of all that hang on it: they lie at the depth of their master.
void SetDepthWithSlaves(Feature& annotation, double depth);

}  // namespace host
