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

// The standard of the copy doesn't know a modifier that the original shows. The copy keeps it, for a way back.
bool HasLostModifier(const Feature& copy, const Feature& original);

}  // namespace host::zeq
