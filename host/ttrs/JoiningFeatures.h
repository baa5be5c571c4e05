#pragma once

// Holes and the like that join those of a pattern: what stands on their counterbores can go along.

#include "model/Feature.h"

namespace host {

struct PatternBeside {
  Feature* pattern;
  std::vector<Features> joining;  // the faces of each new member
};
// Those that stand on faces of the same holes as this one, with the like faces of the holes that these elements belong
// to. One that lacks such a face doesn't join.
std::vector<PatternBeside> PatternsBeside(Feature& pattern, const Features& elements);

}  // namespace host
