#pragma once

#include "drafting/DraftingStore.h"
#include "math/Segment.h"

namespace host {

// What a drawing lies over: the parts that it is about, as its view shows them.
struct PartInView {
  PartInView() = default;
  explicit PartInView(const Feature& drawing);

  // Under an arc, chords of the rims about its centre; else all. Under a straight line, circles seen end on don't
  // count.
  std::vector<Segment2D> edges;
  // What has to stay off them: the text, and the line of a dimension unless that crosses them.
  bool concernsText = true, concernsLine = false;
  std::vector<DrawingBox> holes;  // squares round those that a dimension doesn't measure

private:
  void LookUnderDimension(const Feature& dimension);
  void LookUnderText(const Feature& drawing);
};

}  // namespace host
