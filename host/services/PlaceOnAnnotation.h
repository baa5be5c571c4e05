#pragma once

// Where a new annotation stands that belongs to another one: clear of that, and of all that hangs on it already.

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
  static Guest Datum() { return {.side = Side::Below, .before = 4, .behind = 4, .hasArrow = true}; }
  Guest WithLessRoom() const { return {side, before / 2, behind / 2, hasArrow}; }

  Side side = Side::Beside;        // where it belongs, while there is room
  double before = 0, behind = 30;  // its position; what is typed later needs room
  bool hasArrow = false;           // to the other one
};
struct PlaceOnOutline {
  QORMathPoint2D position;
  QORMathPoint2D hook;  // where an arrow ends
};
// On a text, frame or symbol, and to be read as that is: clear of what hangs together with that, and of its arrows.
PlaceOnOutline PlaceOnDrawing(const Feature& master, const Guest& guest, const std::optional<QORMathPoint2D>& clicked);
// The point itself, or the first below it that is free.
QORMathPoint2D FreePlaceBelow(const Feature& master, const QORMathPoint2D& point);
// Below the value; or in line with the dimension line, at the end that was picked. What points at the dimension stands
// there also when its leader would have a long way from below, or run through a text.
// The guest is the drawing that is to go there, if it is in the view already.
PlaceOnAnnotation PlaceOnDimension(const Feature& master, bool below, bool pointsAtIt,
                                   const std::optional<QORMathPoint2D>& pickedEnd, const Feature* guest = nullptr);

}  // namespace host
