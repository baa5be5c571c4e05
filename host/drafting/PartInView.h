#pragma once

#include "drafting/DraftingStore.h"
#include "math/Segment.h"

namespace host {

// What a dimension lies over: the parts that it measures, as its view shows them.
struct PartInView {
  PartInView() = default;
  explicit PartInView(const Feature& dimension);

  std::vector<Segment2D> edges;   // along its line; under an arc, chords of the rims about its centre
  std::vector<DrawingBox> holes;  // squares round those that it doesn't measure
};

}  // namespace host
