#pragma once

// How a drawing that isn't a dimension follows what it holds on: always from where it was put.

#include "drafting/DraftingStore.h"
#include "drafting/NumberFormat.h"
#include "drafting/Turn.h"

namespace host {

// Of the own position link of a drawing: where it held when last seen, and how the view showed its target then.
inline constexpr Attribute<QORMathPoint2D> HeldPoint{"HeldPoint"};
inline constexpr Attribute<Sight> HeldSight{"HeldSight"};
// How the drawing stood to that point when somebody put it there.
struct PlacedText {
  QORMathPoint2D heldPoint, position;
  QORMathVector2D extent;
  double angle = 0;
  Sight sight;
};
inline constexpr Attribute<PlacedText> Placed{"Placed"};

// From now on the drawing stands to what it holds on as it does now. Whoever sets a position without this loses that at
// the next update.
void KeepPlace(Feature& drawing);
// The target shows that point now. Where all is as it was, the drawing is exactly where it was put. Else the corner
// that was nearest to the point goes along: so a longer text grows away from its arrow. Whether anything has changed.
bool FollowHeldPoint(Feature& drawing, const QORMathPoint2D& now, const Sight& sight);

// The updates of a drawing measure all boxes in the number format in which it was placed. In the editor's present one
// they would write something whenever the user changes that alone, and cost what can be redone.
QORNumberFormat FormatWhenPlaced(const Feature& drawing);

}  // namespace host
