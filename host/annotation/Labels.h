#pragma once

// Which labels the datums and targets of a set bear, and which numbers its flag notes. No question looks at all of
// them.

#include "model/Feature.h"

namespace host::zeq {

// From now on, so that no later question has to read the whole set.
void KeepTrackOfLabels(const Feature& set);

// The oldest semantic datum of the set with that label, or null.
Feature* DatumLabelled(const Feature& set, const QORUnicodeString& label);
// Both oldest first, the non-semantic ones too. The target may be of another set.
Features AllDatumsLabelled(const Feature& set, const QORUnicodeString& label);
Features TargetsLetteredLike(const Feature& set, const Feature& target);
// What stands before the number in the label of a target: the label of its datum.
QORUnicodeString LettersOf(const QORUnicodeString& targetLabel);
// Such as X in a set that follows ISO. A label that no standard has was the user's choice.
bool IsLabelOfOtherStandard(const Feature& set, const QORUnicodeString& label);
// For a datum that comes into the set: that label, or a free one when another datum has it or another standard.
QORUnicodeString DatumLabelFor(const Feature& datum, const QORUnicodeString& label);
// From that label on, the first that the standard admits and no datum of the set has, but for `own`.
QORUnicodeString FreeDatumLabel(const Feature& set, const Feature* own, const QORUnicodeString& from);
// From that number on, the first that no flag note of the set shows, but for `own`.
QORUnicodeString FreeFlagNoteNumber(const Feature& set, const Feature* own, int from);
// The oldest in its set with the same number and another hidden text, or null.
const Feature* OtherMeaningOfFlag(const Feature& flagNote);

}  // namespace host::zeq
