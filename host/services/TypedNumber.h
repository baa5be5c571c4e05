#pragma once

#include <optional>

#include "component/Text.h"

namespace host {

class Feature;

struct Miscount {
  int written;
  int there;
};

// What the user has written says "4x", but stands on another number of equal features. A size that stands on a single
// one may mean others of its part that are as large; any other annotation there, whatever the user likes.
std::optional<Miscount> MiscountOf(const Feature& annotation);

// How many equal features a "4x" of the annotation would count on that support, also those that are lost; 0 when it is
// no pattern.
int CountFeaturesUnder(const Feature& annotation, Feature& support);
// The annotation has come from so many features to others. A number that was typed and true there becomes true here,
// and goes on a single feature.
void RestateNumber(Feature& annotation, int former);
// The other text, but with the number that `own` begins with, if any.
QORUnicodeString WithNumberOf(const QORUnicodeString& own, const QORUnicodeString& other);

}  // namespace host
