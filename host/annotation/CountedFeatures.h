#pragma once

#include <span>

#include "ttrs/DerivedTTRS.h"

namespace host::zeq {

// Writes into the drawing of a size or a frame on how many equal features the annotation stands now; when all are lost,
// the last number stays. As soon as the features aren't equal, the drawing gets an arrow to each, and one arrow for all
// when they are equal again. The same happens to annotations in line with the size.
void CountFeatures(Feature& annotation);
// The RGE of each feature that the annotation is about.
std::vector<Features> FeaturesMeantBy(const Feature& annotation, Feature& support);
// A tolerance, datum, finish or note on several features that aren't equal gets an arrow to each, unless it hangs on
// another annotation. Whoever gives the annotation an arrow of its own calls this. On a feature that the user has
// clicked, the arrow ends at the click. An annotation that has several arrows already gets no more. A profile of all
// sides of a prism that is seen end on has one arrow, which says "all around".
void PointAtEachFeature(const Feature& annotation, std::span<const QORMathPoint> clicks = {});
// The same for an annotation that stands in line with a size and whose arrow points at that size.
void PointFromLineAtEachFeature(const Feature& annotation);
// Takes off the arrows that `PointAtEachFeature` has added. An arrow that the user has put somewhere himself stays.
void RemoveArrowsToEachFeature(Feature& drawing);
// Makes the arrows anew that were taken off; they end where the user had clicked.
void PointAgainAtEachFeature(const Feature& annotation);

}  // namespace host::zeq
