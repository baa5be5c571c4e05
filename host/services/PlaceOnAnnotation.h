#pragma once

// Where an annotation begins that belongs to another one. If others stand there, it finds its place from that.

#include <optional>

#include "drafting/Drawing.h"

namespace host {

class Feature;

struct PlaceOnAnnotation {
  QORMathPoint2D position;
  QORMathVector2D direction{1, 0};  // what runs to the left ends at the position
  int anchor = QORAnchorOwnPoint;   // where it holds on the other one
};

struct Guest {
  enum class Side { Beside, Below, OnTop };

  Side side = Side::Beside;
  bool hasArrow = false;  // to the other one
};
struct PlaceOnOutline {
  QORMathPoint2D position;
  QORMathPoint2D arrowEnd;
};
// On a text, frame or symbol, and to be read as that is.
PlaceOnOutline PlaceOnDrawing(const Feature& master, const Guest& guest, const std::optional<QORMathPoint2D>& clicked);
// Below the value; or in line with the dimension line, at the end that was picked.
PlaceOnAnnotation PlaceOnDimension(const Feature& master, bool below, const std::optional<QORMathPoint2D>& pickedEnd);

}  // namespace host
