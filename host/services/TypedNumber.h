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
// The annotation has come from so many features to others. A number that was true there becomes true here, and goes on
// a single feature. A tolerance that comes from a single one says its number like a new one.
void RestateNumber(const Feature& annotation, int former);
// Under "3x Ø6" a frame holds for three holes. Before it leaves that size, it says so itself.
void TakeNumberOf(const Feature& size, const Feature& annotation);
// By itself, or by what it hangs on.
bool IsToldNumber(const Feature& annotation);
// A new tolerance says for how many equal features it holds, unless what it hangs on tells that. Any other frame holds
// what the user types.
void TellNumber(const Feature& tolerance);
// In line with a size that tells the same number, it need not repeat that.
void LeaveNumberTo(const Feature& size, const Feature& annotation);
// The other text, but with the number that `own` begins with, if any.
QORUnicodeString WithNumberOf(const QORUnicodeString& own, const QORUnicodeString& other);

}  // namespace host
