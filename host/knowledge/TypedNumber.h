#pragma once

namespace host {

class Feature;

// What the user has written says "4x", but stands on another number of equal features. One that stands on a single
// feature may mean others like it.
bool SaysOtherNumber(const Feature& annotation);

}  // namespace host
