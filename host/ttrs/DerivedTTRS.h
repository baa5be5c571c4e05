#pragma once

#include "model/Feature.h"
#include "ttrs/RGEStore.h"

namespace host {

// Of a hole with two widths: the component that belongs to side A (0) or side B (1) of a pattern. Null for anything
// else.
Feature* WidthOfHole(const Feature& hole, int index);
// Whether the part has both sides of one width of a hole, and not of the other: a keyway is open to its bore.
bool IsOnlyWidth(const Features& sides, const Features& others);
// That one width of such a hole. Null for anything else.
Feature* OnlyWidthOf(const Feature& hole);
// The user features, and their copies in patterns, that its geometry comes from. 0 when some of it comes from none, or
// when they aren't of one kind.
std::size_t CountUserFeaturesIn(Feature& ttrs);
// Whether the surfaces of the TTRS face each other; on a pattern, those of each member.
bool AreSidesOfWidth(Feature& ttrs);
std::size_t CountSurfacesOf(const Feature& support);
// Equal holes, slots or user features; none when it is no pattern.
struct MembersOfPattern {
  int left = 0, lost = 0;
};
MembersOfPattern CountMembersOfPattern(Feature& pattern);
// The RGE of each stretch of a surface: two seats of a shaft are two, unless they touch.
std::vector<Features> StretchesOf(const Features& rges);
// The number of the stretches of a feature of size that is no pattern.
MembersOfPattern CountStretches(Feature& support);
// Whether the user's features in the TTRS are as large as one another, so that what is said of one holds for all.
bool AreItsUserFeaturesEqual(Feature& ttrs);

}  // namespace host
