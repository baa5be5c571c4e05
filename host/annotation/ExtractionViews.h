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
  // The profile begins at the other end.
  bool isReversed = false;

  static Profile Of(Feature& sketch, bool isOffset);
  // As that instance of its part shows it.
  Profile In(Feature& instance) const;
  // In the order of the profile; none when the elements make no profile of that kind.
  std::vector<QORMathPlane> Cuts() const;
};

// With a view of that kind for each cut; it follows the sketch. Null when the elements give no cut.
Feature* CreateExtractionView(Feature& set, const Profile& profile, int kind);
bool FollowsProfile(const Feature& view);
// A copy whose links lead to the likes of curves follows their sketch, if that cuts where the copy's views lie.
void SettleCopiedExtractionView(Feature& view);
void InvertExtractionView(Feature& view);
// The view itself, which may be null; of an extraction view, that of its first cut.
Feature* ViewToDrawIn(Feature* view);

}  // namespace host::zeq
