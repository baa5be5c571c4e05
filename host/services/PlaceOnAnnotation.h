#pragma once

// Where an annotation begins that belongs to another one, its master. When something stands there, `FindPlace` goes on
// from that place.

#include <optional>

#include "drafting/Drawing.h"

namespace host {

class Feature;

struct PlaceOnAnnotation {
  QORMathPoint2D position;
  QORMathVector2D direction{1, 0};  // what runs to the left ends at the position
  int anchor = QORAnchorOwnPoint;   // where the annotation holds on its master
};

struct Guest {
  enum class Side { Beside, Below, OnTop };

  Side side = Side::Beside;
  bool hasArrow = false;  // to the master
};
struct PlaceOnOutline {
  QORMathPoint2D position;
  QORMathPoint2D arrowEnd;
};
// The place beside, below or on a text, frame or symbol, in the directions in which that is read.
PlaceOnOutline PlaceOnDrawing(const Feature& master, const Guest& guest, const std::optional<QORMathPoint2D>& clicked);
// The place below the value of a dimension; or in line with the dimension line, at the end that was picked.
PlaceOnAnnotation PlaceOnDimension(const Feature& master, bool below, const std::optional<QORMathPoint2D>& pickedEnd);

}  // namespace host
