#pragma once

// What the user is told of annotations that come into a set which has others already.

#include <span>

#include "model/Feature.h"

namespace host {

// With the text of that key among those of an import.
QORUnicodeString LineOfReport(const char* key, const Texts& parameters);
// A member is told apart by its name alone. False when no other of its set bears that.
bool GiveOwnName(Feature& member);
// A line for each of these annotations after that number which says the same as one of its set up to it. Which of the
// two counts is for the user to say, so they get different names.
QORUnicodeString TellTwins(std::span<Feature* const> annotations, unsigned lastFormer);
// Why a datum couldn't keep the label with which it came.
QORUnicodeString TellNewLabel(const Feature& set, const QORUnicodeString& label, const QORUnicodeString& now);

}  // namespace host
