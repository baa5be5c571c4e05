#pragma once

#include <optional>

#include "drafting/DraftingStore.h"
#include "drafting/Turn.h"

namespace host {

// Of a drawing whose view was inverted since it was made.
inline constexpr Attribute<bool> ReadFromBehind{"ReadFromBehind"};

// As the user has put it beside the point on which it hangs, turned with that since then.
struct GivenPlace {
  QORMathVector2D toPosition;
  Turn reading;           // where its own directions lead
  QORMathVector2D taken;  // where its position has gone instead
};
inline constexpr Attribute<GivenPlace> PlaceGiven{"GivenPlace"};

// How a drawing stands, with the group that is one with it, beside the point on which it hangs.
class Stand {
public:
  // Before a change.
  Stand(Feature& drawing, const QORMathPoint2D& hook);

  // The point has moved, and all round it has turned. The drawing keeps its place there, unless it would come to cover
  // the point or come nearer to it than the user has put it. So turns lead back in any order.
  void Take(const QORMathPoint2D& hook, const Turn& turn) const;

private:
  // From its position and in its own directions.
  struct Box {
    Box SeenFromBehind(double middleOfDrawing) const;
    QORMathVector2D from, to;
  };
  class Beside;
  void Put(const GivenPlace& given, const Box& box, const QORMathPoint2D& hook) const;

  Feature& drawing_;
  QORMathPoint2D hook_;
  Turn reading_;  // its own directions
  Box box_;
  bool isFromBehind_;
  GivenPlace given_;
};

QORMathPoint2D MiddleOf(const Feature& drawing);
// The point of a drawing that stays where it is when all turns: its position or, while its view is inverted, the corner
// that has been that.
QORMathPoint2D PivotOf(const Feature& drawing);
void MovePivotTo(Feature& drawing, const QORMathPoint2D& point);

}  // namespace host
