#pragma once

// Sections along a profile: an open chain of lines in a sketch. The cut stands upright on the sketch, and is seen from
// the right of the profile.

#include "annotation/AnnotationStore.h"

namespace host::zeq {

struct Profile {
  // Every line of an aligned profile cuts. An offset one runs in one direction, with steps at right angles between.
  bool isOffset = false;
  // The sketch, then its curves; or their connectors.
  Features elements;
  // From their coordinates to those of the set.
  QORMathTransformation placement;

  static Profile Of(Feature& sketch, bool isOffset);
  // In the order of the profile; none when the elements make no profile of that kind.
  std::vector<QORMathPlane> Cuts() const;
};

// With a view of that kind for each cut. It follows elements of its own document for as long as they give as many cuts.
// Null when they give none.
Feature* CreateExtractionView(Feature& set, const Profile& profile, int kind);
void InvertExtractionView(Feature& view);
// The view itself, which may be null; of an extraction view, that of its first cut.
Feature* ViewToDrawIn(Feature* view);

}  // namespace host::zeq
