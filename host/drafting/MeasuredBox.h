#pragma once

// What a dimension measures, as its view shows it.

#include <array>
#include <optional>

#include "drafting/DimensionFigure.h"
#include "drafting/Turn.h"
#include "math/Segment.h"
#include "model/Feature.h"

namespace host {

// The measured figure as its view shows it: a box along the measured direction, an arc, or a full circle.
struct MeasuredBox {
  // Where a point comes to lie that keeps its place beside the figure: outside at the same distance, inside at the same
  // share. Carried back, the point lies where it was.
  QORMathPoint2D Carry(const QORMathPoint2D& point, const MeasuredBox& to, const Turn& turn = {}) const;
  // The same box, told so that a value that is carried here from the other box stays above the measured elements, or to
  // their left, as it is read.
  MeasuredBox ReadLike(const MeasuredBox& other) const;
  // The same box, told along its next side, counter-clockwise.
  MeasuredBox FromNextSide() const;

  QORMathPoint2D origin;  // a corner of the box; the centre of what is round
  QORMathVector2D along;  // the measured direction, or towards the middle of the arc; a full circle has none
  double length = -1;     // of the box, along that direction; the radius of what is round, but none for an angle
  double width = 0;       // of the box, to the left of that direction
  double opening = 0;     // half that of an arc
  double reach = 0;       // of the legs of an angle, from its vertex
  double isAskew = 0;     // 1 while the view shows the size askew, so that the value only goes along with the middle
};

// Whether the value stands beside the parts, along the measured direction and across. There it keeps its place beside
// the parts: so stacked dimensions stay apart, whatever each measures.
struct BesidePart {
  bool along = false, across = false;
};

// The box of all measured elements. With `beside`, for a value that is to keep its place: the box of the parts where
// the value stands beside them, else of what the measured elements have in common. So the depth of a bore stays in
// place when the plate grows. Nothing while an element is lost or the view shows nothing of the measured direction.
std::optional<MeasuredBox> MeasuredBoxOf(const Feature& dimension,
                                         const std::optional<BesidePart>& beside = std::nullopt);
QORMathPoint2D MiddleOf(const MeasuredBox& box);
inline QORMathVector2D LeftOf(const QORMathVector2D& direction) { return {-direction.y, direction.x}; }

// The outlines of the parts whose geometry the dimension measures.
Features OutlinesBeside(const Feature& dimension);
// The dimension line from end to end; an arc in short chords.
Points2D CourseOfLine(const Feature& dimension);
// Where the two extension lines begin: at the outline of the measured elements.
std::array<QORMathPoint2D, 2> StartsOfExtensionLines(const Feature& dimension);

}  // namespace host
