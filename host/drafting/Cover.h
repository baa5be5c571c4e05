#pragma once

// What a single drawing covers in its view.

#include "drafting/Area.h"
#include "math/Segment.h"

namespace host {

using Lines2D = std::vector<Segment2D>;

struct Cover {
  explicit Cover(const Feature& drawing);
  Areas All() const;

  const Feature* drawing;
  Area text;
  Lines2D lines;  // leaders; of a dimension its line, on to the value
  Lines2D extensionLines;
  Points2D arrowEnds;  // of leaders
  Area whole;          // upright, round all of these and what touches them
};

// The rectangle round an area, upright to the view.
struct CoveredArea {
  explicit CoveredArea(const Area& area);

  QORMathPoint2D from, to;
};

}  // namespace host
