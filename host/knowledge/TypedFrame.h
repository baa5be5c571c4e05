#pragma once

#include <vector>

namespace host {

class Feature;

// A frame of "QORZEQNonSemanticGDT" holds whatever was typed. The rules that speak against that, gravest first.
std::vector<const char*> ObjectionsToTypedFrame(const Feature& annotation);

}  // namespace host
