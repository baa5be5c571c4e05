#pragma once

#include "annotation/AnnotationStore.h"

namespace host::zeq {

// Its set follows ASME, or ANSI, the earlier name of the same rules.
inline bool FollowsAsme(const Feature& annotation) {
  const QORUnicodeString standard = annotation.Father() ? annotation.Father()->Get(Standard) : QORUnicodeString();
  return standard == "ASME" || standard == "ANSI";
}

}  // namespace host::zeq
