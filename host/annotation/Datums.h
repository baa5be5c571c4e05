#pragma once

// Labels of datums and targets, and the boxes of reference frames.

#include "annotation/ToleranceStore.h"

namespace host::zeq {

void CompleteDatum(Feature& datum);
void CompleteTarget(Feature& target);

// Of a datum or a target. That of a non-semantic one is the text of its drawing.
QORUnicodeString LabelOf(const Feature& datumOrTarget);
// Null for a target that belongs to none.
Feature* DatumOfTarget(const Feature& target);

// A datum's support is its surface, or a composite of surface and direction that links to the surface.
Feature* SurfaceOfDatum(const Feature& datum);
Feature* WithoutDirection(Feature* support);
Feature* DirectionOfDatum(const Feature& datum);
// Only such a datum can take a material condition.
bool IsDatumOfSize(const Feature* datum);
// Null takes the direction off. False, and nothing changes, when the two can't be composed.
bool DirectDatum(Feature& datum, Feature* direction);

// The labels in all its boxes, in their order.
Features BoxLabelsOf(const Feature& frame);
// The oldest of the set that names the same datums in the same boxes; null when none does.
Feature* FrameLike(const Feature& set, const Feature& frame);
// A box is one label, or several joined by "-". Answers the labels that name no datum of the frame's set.
Texts SetBoxes(Feature& frame, const std::array<QORUnicodeString, 3>& boxes);
// The present label of its datum, else the last one.
QORUnicodeString ShownLabelOf(const Feature& boxLabel);
// Those of its datum, likewise.
int TraitsNamedBy(const Feature& boxLabel);
// By their labels, among the datums of its set.
void FindMissingDatums(Feature& frame);
QORUnicodeString TextOfBox(const Feature& frame, const ChildrenKey& box);

// The updates of both kinds.
void RedrawDatum(Feature& datum);
void RedrawTarget(Feature& target);
void FollowDatums(Feature& frame);

}  // namespace host::zeq
