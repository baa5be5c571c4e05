#pragma once

// What a dimension measures, as its view shows it.

#include <array>
#include <optional>

#include "drafting/DimensionFigure.h"
#include "drafting/Turn.h"
#include "geometry/PartsNear.h"
#include "math/Segment.h"
#include "model/Feature.h"

namespace host {

// The measured figure as its view shows it: a box along the measured direction, an arc, or a full circle.
struct Footing {
  // Where a point comes to lie that keeps its place beside the figure: outside at the same distance, inside at the same
  // share. The way back leads back.
  QORMathPoint2D Carry(const QORMathPoint2D& point, const Footing& to, const Turn& turn = {}) const;
  // After the plane was turned, or is seen from behind.
  Footing SeenIn(const QORMathPlane& former, const QORMathPlane& plane) const;
  // A value that is carried here from the other one stays above what it measures, or to the left of that, as it is
  // read.
  Footing ReadLike(const Footing& other) const;
  // The same box, told along its next side, counter-clockwise.
  Footing FromNextSide() const;

  QORMathPoint2D origin;  // a corner of the box; the centre of what is round
  QORMathVector2D along;  // the measured direction, or towards the middle of the arc; a full circle has none
  double length = -1;     // of the box, along that direction; the radius of what is round, but none for an angle
  double width = 0;       // of the box, to the left of that direction
  double opening = 0;     // half that of an arc
  double reach = 0;       // of the legs of an angle, from its vertex
  double isAskew = 0;     // 1 while the view shows the size askew, so that the value only goes along with the middle
};

// Beside what the value keeps its place was chosen where it was last put. Outside the part, that is the part: so
// stacked dimensions stay apart, whatever each measures. Beside all that is measured, it is the figure; over that, only
// what its elements have in common: so the depth of a bore stays there when the plate grows.
enum class Ground { Figure, Overlap, Part };
// Along the measured direction and across.
struct Grounds {
  bool IsBesidePart() const { return along == Ground::Part || across == Ground::Part; }

  Ground along = Ground::Figure, across = Ground::Figure;
};

// Nothing while an element is lost or the view shows nothing of the measured direction.
std::optional<Footing> FootingOf(const Feature& dimension, const Grounds& grounds);
// Of what it measures alone.
std::optional<Footing> FootingOfFigure(const Feature& dimension);
QORMathPoint2D MiddleOf(const Footing& footing);
inline QORMathVector2D LeftOf(const QORMathVector2D& direction) { return {-direction.y, direction.x}; }

// By which the parts are found whose geometry it measures.
Features ElementsInParts(const Feature& dimension);
PartsInPlace PartsMeasuredBy(const Feature& dimension);
// The outlines of these parts.
Features OutlinesBeside(const Feature& dimension);
// Round which its line runs, if that is an arc.
std::optional<QORMathPoint2D> CentreOfArc(const Feature& dimension);
// Its line from end to end; an arc in short chords.
Points2D CourseOfLine(const Feature& dimension);
// Where its two extension lines begin: at the outline of what they come from.
std::array<QORMathPoint2D, 2> StartsOfExtensionLines(const Feature& dimension);

}  // namespace host
