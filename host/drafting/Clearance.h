#pragma once

#include "drafting/DraftingStore.h"
#include "drafting/PartInView.h"

namespace host {

struct Cover;

// Puts a drawing beside its geometry, away from that: to the left of the point it ends there, else it begins there.
void StandAt(Feature& drawing, const QORMathPoint2D& point, const QORMathVector2D& outward);
// The point by which it stands there.
QORMathPoint2D StandingPointOf(const Feature& drawing, const QORMathVector2D& outward);
// Whether it stands on the other side of the point; not when that lies below it.
bool LiesBehind(const Feature& drawing, const QORMathPoint2D& point, const QORMathVector2D& outward);
// How a drawing stands to a point of its geometry that looks in that direction: off it or, at a hole, behind it.
class Standoff {
public:
  Standoff(const Feature& drawing, const QORMathPoint2D& point, const QORMathVector2D& outward);
  // Its position when it stands so to another point.
  QORMathPoint2D PositionAt(const Feature& drawing, const QORMathPoint2D& point, const QORMathVector2D& outward) const;

private:
  QORMathVector2D outward_;
  double side_;
  QORMathVector2D offset_;
};

// In which direction a drawing may give way, and how far.
struct Way {
  QORMathVector2D direction;
  double room = QORMathInfinite;
  QORMathVector2D start = {};  // of the way, from where the drawing is
};
// Moves a drawing that the program has placed, with all that stands beside it, to where they cover no other, and
// nothing of another runs through them: by the first way, unless one of the others is much shorter. Returns how it has
// moved. To get off mere lines it goes no further than told.
inline constexpr double Nearby = 30, FarOff = 150;
// Its lines run along no edge of the part, and it lies in no hole that a small step further leads out of.
QORMathVector2D StepAside(Feature& drawing, const std::vector<Way>& ways, double furthest = FarOff,
                          const PartInView& part = {});
// By the first way that leads nearby to where no line runs through its text, and none of its own through another one,
// if possible off the edges of the part; else it stays, and the answer is false.
bool StepOffLines(Feature& drawing, const std::vector<Way>& ways, const PartInView& part);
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
bool IsClear(Feature& drawing, const PartInView& part = {});
// On an edge of the part, or in a hole that is none of its business.
bool LiesOn(const PartInView& part, const Cover& place);
// Text lies on text, or a line of one family runs through a text of another.
bool CoversText(Feature& drawing);
bool HasArrowInText(const Feature& drawing);
// The same in that of a symbol that stands on its surface.
bool HasArrowInSymbol(const Feature& drawing);
// What runs over the other, from what disturbs least. Lines may cross, but not run along each other.
enum class Contact { None, ExtensionAlongLeader, ExtensionLine, Line, LineNearText, LineThroughText, Text };
Contact ContactOf(const Cover& one, const Cover& other);
// A line of the one through the text of the other, not only close by that.
bool RunsThrough(const Cover& one, const Cover& other);
// What disturbs a reader at the place of a drawing and what goes along with it, in the order of its weight.
struct Disturbance {
  auto operator<=>(const Disturbance&) const = default;

  bool seemsToMeanOther = false;  // bore than it measures
  Contact contact = Contact::None;
  bool isCloseBy = false;  // a line through a centre may pass others more closely than any other line
  bool isInHole = false;
  bool isOnEdge = false;
};
// What is left out will make room.
Disturbance DisturbanceOf(const Features& group, const PartInView& part, const Features& leftOut = {});
bool Overlap(const DrawingBox& one, const DrawingBox& other);
// For what stands off a surface: along that, first to the right or down, and further off.
std::vector<Way> WaysBeside(const QORMathVector2D& outward);

// The way that leads as far off one surface as the given one off another, and as far along it.
template <class Vector>
Vector TurnedOver(const Vector& way, const Vector& outward, const Vector& toOutward) {
  const Vector across = outward - toOutward;
  const double square = across * across;
  return square < QOREpsg ? way : way - across * (2 * (way * across) / square);
}

}  // namespace host
