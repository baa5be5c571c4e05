#pragma once

#include "drafting/DraftingStore.h"
#include "drafting/PartInView.h"

namespace host {

// In which direction a drawing may give way, and how far.
struct Way {
  QORMathVector2D direction;
  double room = QORMathInfinite;
  QORMathVector2D start = {};  // of the way, from where the drawing is
};
// Moves a drawing that the program has placed, with all that stands beside it, to where they cover no other, and
// nothing of another runs through them: by the first way, unless one of the others is much shorter. Returns how it has
// moved. To get off mere lines it goes no further than told. Its lines run along no edge of the part, and it lies in no
// hole that a small step further leads out of.
QORMathVector2D StepAside(Feature& drawing, const std::vector<Way>& ways, double furthest = FarOff,
                          const PartInView& part = {});
enum class OnPart { Never, AtWorst };
// By the first way that leads nearby to where no line runs through its text, and none of its own through another one,
// off the edges and holes of the part or, at worst, on these; else it stays, and the answer is false.
bool StepOffLines(Feature& drawing, const std::vector<Way>& ways, const PartInView& part,
                  OnPart onPart = OnPart::AtWorst);
// The same for a group, by the first way that leads nearby to where all is clear, also of the part; else it stays.
bool ClearsNearby(const Features& group, const std::vector<Way>& ways, const PartInView& part = {});
// The first one, and what stands beside it.
void MoveGroup(const Features& group, const QORMathVector2D& step);
// What the program has placed in its way gives way to a drawing that can't go elsewhere.
void MoveOthersAside(Feature& drawing);
// All that would do so within that distance of the point.
Features ThatCanGiveWayTo(Feature& drawing, const QORMathPoint2D& point, double distance);
// Such drawings on its extension lines, which must pass where they do.
Features OnExtensionLinesOf(Feature& dimension);
// To a clear place nearby, if there is one. Symbols on their surfaces always can: at last, they get leaders.
void GoElsewhere(Feature& drawing);
// For what stands off a surface: along that, first to the right or down, and further off.
std::vector<Way> WaysBeside(const QORMathVector2D& outward);
// The same for what stands off another drawing: first further off.
std::vector<Way> WaysFurtherOff(const QORMathVector2D& outward);

}  // namespace host
