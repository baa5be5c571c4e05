#pragma once

// The places at which the user takes hold of a dimension, and what a drag there does to its drawing.

#include <optional>

#include "math/Math.h"

namespace host {

class Feature;

struct Grip {
  enum Kind {
    Whole,
    Value,       // slides along the dimension line
    Line,        // moves across it, and takes the value along
    SecondPart,  // lifts the value off the line, to which a leader then ties it
    Leader,      // the foot of that leader
    Overrun,     // of an extension line, beyond the dimension line
    Blanking,    // its gap to the geometry
    Funnel,      // where it meets the dimension line, when it is bent
    Centre,      // the inner end of a foreshortened radius
    TextBefore,
    TextAfter,
    Anchor,  // where a distance holds on something round
  };

  Kind kind;
  int end = 0;
};

// In the coordinates of the view. The direction is that of a grip which moves along one line.
struct GripPlace {
  QORMathPoint2D point;
  QORMathVector2D direction;
};

// Nothing when the dimension has no such part.
std::optional<GripPlace> PlaceOfGrip(const Feature& dimension, const Grip& grip);
// As near to the point as the grip can go.
void MoveGripTo(Feature& dimension, const Grip& grip, const QORMathPoint2D& wanted);

// Where a distance holds on what is round, seen from its other end.
enum class Anchor { Axis, NearSide, FarSide };
// From the axis to the near side, to the far one, and back to the axis, as far as these are there.
void SwitchAnchor(Feature& dimension, int end);
// Of both ends, those that could hold there and don't.
bool CanHoldAt(const Feature& dimension, Anchor anchor);
void HoldAt(Feature& dimension, Anchor anchor);

}  // namespace host
