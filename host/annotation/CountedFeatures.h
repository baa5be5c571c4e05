#pragma once

#include <span>

#include "ttrs/DerivedTTRS.h"

namespace host::zeq {

// The drawing of a size or a frame says on how many equal features it stands now; when all are lost, the last number.
// What was about equal ones gets an arrow to each as soon as they aren't equal, and one for all when they are again; so
// does what stands in line with their size.
void CountFeatures(Feature& annotation);
// All sides of a slot are one feature, as the wall of a bore is: an arrow may end on any of them. To a note, two facing
// walls aren't.
bool MeansOneFeature(const Feature& annotation, Feature& support);
// The RGE of each feature that the annotation is about.
std::vector<Features> FeaturesMeantBy(const Feature& annotation, Feature& support);
// A tolerance, datum, finish or note on several features that aren't equal gets an arrow to each, unless it hangs on
// another annotation. Whoever gives it an arrow of its own calls this. Where the user has clicked one, its arrow ends.
// One that has several already gets more only to what wasn't in its `former` support. A profile of all sides of a prism
// that is seen end on has one arrow, which says "all around".
void PointAtEachFeature(const Feature& annotation, std::span<const QORMathPoint> clicks = {},
                        Feature* former = nullptr);
// The same for one that stands in line with a size, and has an arrow to that.
void PointFromLineAtEachFeature(const Feature& annotation);
// Those that the user has put elsewhere are his, and stay.
void RemoveArrowsToEachFeature(Feature& drawing);
// Once they are needed again, they end where he had clicked.
void PointAgainAtEachFeature(const Feature& annotation);

}  // namespace host::zeq
