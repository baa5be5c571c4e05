#pragma once

// How a drawing that isn't a dimension follows what it holds on: always from where it was put.

#include "drafting/DraftingStore.h"
#include "drafting/NumberFormat.h"
#include "drafting/Turn.h"

namespace host {

// Of the own position link of a drawing: where the link held when last seen, and how the view showed its target then.
inline constexpr Attribute<QORMathPoint2D> LastPoint{"LastPoint"};
inline constexpr Attribute<Sight> LastSight{"LastSight"};
// How far the texts reached that were read on behind the text of the drawing when its target was last seen to turn.
inline constexpr Attribute<double> RowBehind{"RowBehind"};
// How the drawing stood to the held point when somebody put the drawing there.
struct PlacedText {
  QORMathPoint2D heldPoint, position;
  QORMathVector2D extent;
  double angle = 0;
  Sight sight;
};
inline constexpr Attribute<PlacedText> Placed{"Placed"};

// From now on the drawing stands to what it holds on as it does now. A position that is set without this call is lost
// at the next update.
void KeepPlace(Feature& drawing);
// Takes the drawing along with the held point, which the target now shows at `now`. While the point and the text are as
// they were, the drawing is exactly where it was put. Else the corner of the text that was nearest to the point keeps
// its distance: so a longer text grows away from its arrow. Answers whether the drawing has changed.
bool FollowHeldPoint(Feature& drawing, const QORMathPoint2D& now, const Sight& sight);

// The updates of a drawing measure all boxes in the number format in which the drawing was placed. In the editor's
// present format, an update would write something whenever the user changes only the format, and what can be redone
// would be lost.
QORNumberFormat FormatWhenPlaced(const Feature& drawing);

}  // namespace host
