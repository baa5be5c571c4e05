#pragma once

#include "annotation/AnnotationStore.h"

namespace host::zeq {

// ANSI is the earlier name of the same rules.
inline bool IsAsme(const Feature& set) {
  const QORUnicodeString standard = set.Get(Standard);
  return standard == "ASME" || standard == "ANSI";
}

// The standard is the set's.
inline bool FollowsAsme(const Feature& annotation) { return annotation.Father() && IsAsme(*annotation.Father()); }

// Only ANSI has a sign for "regardless of feature size". The others hold that without one.
inline bool WritesNoActualSize(const Feature& annotation) {
  return annotation.Father() && annotation.Father()->Get(Standard) == "ANSI";
}

// The kinds of modifier that an annotation shows, a bit each. What its standard doesn't know it keeps for a way back.
int ModifiersOf(const Feature& annotation);
inline bool HasLostModifier(const Feature& copy, const Feature& original) {
  return ModifiersOf(original) & ~ModifiersOf(copy);
}

}  // namespace host::zeq
