#pragma once

#include <algorithm>

#include "annotation/AnnotationStore.h"

namespace host::zeq {

// The members of sets that have the TTRS among their supports, oldest first.
inline Features AnnotationsOn(const Feature& ttrs) {
  Features annotations = ttrs.PointedAtBy(Supports);
  std::erase_if(annotations, [](const Feature* each) { return !each->Is(AnnotationType) || !each->Father(); });
  return annotations;
}

}  // namespace host::zeq
