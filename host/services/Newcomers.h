#pragma once

// What becomes of names and labels that a set has already, when others come into it.

#include "model/Feature.h"

namespace host {

// With the text of that key among those of an import.
QORUnicodeString LineOfReport(const char* key, const Texts& parameters);
// A member is told apart by its name alone. False when no other of its set bears that.
bool GiveOwnName(Feature& member);
// Why a datum couldn't keep the label with which it came.
QORUnicodeString TellNewLabel(const Feature& set, const QORUnicodeString& label, const QORUnicodeString& now);

}  // namespace host
