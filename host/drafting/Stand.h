#pragma once

#include "drafting/DraftingStore.h"
#include "drafting/Turn.h"

namespace host {

// Of a drawing whose view was inverted since it was made.
inline constexpr Attribute<bool> ReadFromBehind{"ReadFromBehind"};

// As the user has put it beside the point on which it hangs, turned with that since then.
struct GivenPlace {
  QORMathVector2D toPosition;
  Turn reading;           // where its own directions lead
  QORMathVector2D taken;  // to where its position has gone instead
};
inline constexpr Attribute<GivenPlace> PlaceGiven{"GivenPlace"};

// How a drawing stands, with the group that is one with it, beside the point on which it hangs.
class Stand {
public:
  // Before a change.
  Stand(Feature& drawing, const QORMathPoint2D& hook);

  // The point has moved, and all round it has turned. The place of the drawing that is nearest to the point turns
  // along, so that a leader stays as it is; the drawing lies there so that it comes no nearer. Turns lead back in any
  // order.
  void Take(const QORMathPoint2D& hook, const Turn& turn) const;

  // The point that stays where it is when all turns and the drawing hangs on none: its position or, while its view is
  // inverted, the end that has been that.
  QORMathPoint2D Pivot() const;
  void PutPivotAt(const QORMathPoint2D& point) const;

private:
  // As it lies to the point on which it hangs.
  struct Block {
    // A mark is a corner, the middle of a side or that of the box: 0, 0.5 or 1 each way.
    QORMathVector2D At(const QORMathVector2D& mark) const;
    double Gap() const;
    void Surround(const Feature& drawing, const Features& members);

    QORMathVector2D toPosition;
    Turn reading;              // its own directions
    QORMathVector2D from, to;  // its corners, from its position and in these directions
  };
  static Block PutLike(const Block& given, Block block);
  // In line with a dimension line. To the left of the point it ends there, to the right it begins there; above or below
  // it runs to the same side as given.
  Block PutInLineLike(const Block& given, Block block) const;
  QORMathVector2D ToPivot() const;

  Feature& drawing_;
  QORMathPoint2D hook_;
  Block block_;
  double endsOfRow_;  // both, from its position along its reading, added up: twice the middle
  bool isFromBehind_;
  GivenPlace given_;
};

QORMathPoint2D MiddleOf(const Feature& drawing);

}  // namespace host
