#pragma once

// What the user is told of annotations that come into a set which has others already.

#include "model/Feature.h"

namespace host {

// With the text of that key among those of an import.
QORUnicodeString LineOfReport(const char* key, const Texts& parameters);
// A member is told apart by its name alone. False when no other of its set bears that.
bool GiveOwnName(Feature& member);
// A line for each annotation after that number which says the same as one up to it. Which of the two counts is for the
// user to say, so they get different names.
QORUnicodeString TellTwins(const Feature& set, unsigned lastFormer);
// Why a datum couldn't keep the label with which it came.
QORUnicodeString TellNewLabel(const Feature& set, const QORUnicodeString& label, const QORUnicodeString& now);

}  // namespace host
