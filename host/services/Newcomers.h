#pragma once

// What becomes of names and labels that a set has already, when others come into it.

#include "model/Feature.h"

namespace host {

// A line for the report of an import: the text with that key.
QORUnicodeString LineOfReport(const char* key, const Texts& parameters);
// Gives the member a name that no other one of its set bears, since members are told apart by name alone. False when
// the member keeps its name.
bool GiveOwnName(Feature& member);
// Why a datum couldn't keep the label with which it came.
QORUnicodeString TellNewLabel(const Feature& set, const QORUnicodeString& label, const QORUnicodeString& now);

}  // namespace host
