/*
 * Moves geometry constructed on an annotation's former support to its present one, provided that
 * it serves this annotation alone and keeps its surface. The annotation must already be on the new
 * support, as this is read from it.
 */
#include "constructed/MeasuredGeometry.h"

#include "annotation/ToleranceStore.h"
#include "constructed/ConstructedStore.h"
#include "model/Attempt.h"

namespace host {

// Also true when there are no dimensions, so the caller tests for these itself.
bool MeasuresAlone(const Feature& annotation, const Feature& ownTTRS) {
  const Features dimensions = ownTTRS.PointedAtBy(zeq::Supports);
  return std::ranges::all_of(dimensions, [&](Feature* dimension) {
    const Features holders = dimension->PointedAtBy(zeq::BasicDimensions);
    return holders.size() == 1 && holders.front() == &annotation;
  });
}

void TakeMeasuredAlong(const Feature& annotation, Feature& former) {
  Feature* support = zeq::MainSupportOf(annotation);
  if (!support || support == &former || annotation.Items(zeq::BasicDimensions).empty()) return;
  for (Feature* geometry : former.PointedAtBy(constructed::Source)) {
    const Feature& own = *geometry->Items(constructed::OwnTTRS).front();
    const std::optional<Shape> shape = ShapeOf(geometry);
    if (!shape || own.PointedAtBy(zeq::Supports).empty() || !MeasuresAlone(annotation, own)) continue;
    // Opened before the rebuilding, whose outcome decides whether it is kept; geometry that has no
    // shape afterwards fails, too.
    QORAttempt attempt;
    BuildOn(*geometry, *support);
    geometry->Update();
    const std::optional<Shape> now = ShapeOf(geometry);
    attempt.KeepIf(OkIf(now && LieOnOneSurface(*shape, *now)));
  }
}

}  // namespace host
