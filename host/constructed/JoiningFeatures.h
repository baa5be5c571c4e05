#pragma once

// Holes and the like that join those of a pattern, or leave them: whatever else stands on these can go along.

#include "model/Feature.h"

namespace host {

// The face of a new hole, and the RGE of a former one whose place it takes there. For a thread, the wall below that.
struct JoiningFace {
  Feature *like, *face;
};
struct JoiningMember {
  Feature* like;  // a former one of the components
  std::vector<JoiningFace> faces;
};
// A pattern, or one plane with a face in each hole.
struct PatternBeside {
  Feature* pattern;
  Features staying;  // of its components
  std::vector<JoiningMember> joining;
};
// Those that stand on the holes of this one, as far as they can: its counterbores, say, or how deep these are. They
// lose the holes that have left it with these elements, and take in each with one of the joining ones that is equal
// there. What leaves out a hole that would have fitted isn't about all of them.
std::vector<PatternBeside> PatternsBeside(Feature& pattern, const Features& leaving, const Features& joining);

}  // namespace host
