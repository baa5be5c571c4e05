#pragma once

// What disturbs a reader at the place of a drawing: others of its view, and the part under it.

#include "drafting/Cover.h"
#include "drafting/PartInView.h"

namespace host {

// What runs over the other, from what disturbs least. Lines may cross, but not run along each other.
enum class Contact {
  None,
  ExtensionAlongLine,
  ExtensionLine,
  ReadWithSize,
  Line,
  TextNearText,
  LineNearText,
  LineThroughText,
  Text
};
Contact ContactOf(const Cover& one, const Cover& other);
// A line of the one through the text of the other, not only close by that.
bool RunsThrough(const Cover& one, const Cover& other);
bool LiesOnExtensionLineOf(const Cover& dimension, const Cover& other);
// The same, or an extension line.
bool StrikesThrough(const Cover& one, const Cover& other);
// What goes on from the line of another size seems to be that on which the value stands.
bool Underlines(const Cover& one, const Cover& size);
// So near to its value or line, a frame would be read as about that size.
bool ReadsWithSize(const Area& frame, const Cover& size);
// An arrow ends there, and seems to be about the axis.
bool IsPointedAt(const Cover& size, const Cover& other);
// All that does so without hanging on it.
Features PointingAtLineOf(Feature& size);
Features SizesPointedAtBy(Feature& drawing);
// The same at its extension lines or, where these are close together, between them: and so, it seems, at what they lead
// to.
bool LeadsPastArrowOf(const Cover& size, const Cover& other);
Features PointingAtExtensionLinesOf(Feature& size);
// Where an extension line of the one runs over an arrow of the other that stays where the user has clicked.
Features MeetingOnClickedArrow(Feature& drawing);
Areas ArrowsOf(const Feature& drawing);
bool HasTextOn(const Areas& arrows, const Cover& other);

bool IsClear(Feature& drawing, const PartInView& part = {});
// On an edge of the part, or in a hole that is none of its business.
bool LiesOn(const PartInView& part, const Cover& place);
bool LiesInHole(const PartInView& part, const Cover& place);
// One of its lines through such a hole.
bool RunsThroughHole(const PartInView& part, const Cover& place);
// In line with a size, its arrow ends where the measured wall is cut away, but isn't at the other end of that.
bool EndsInGap(const PartInView& part, const Cover& inLine);
// An arrow ends on an outline, and so close by that it would be taken for the one meant, another edge crosses that or
// goes off it in the direction of the leader.
bool EndsAtOtherEdge(const std::vector<Segment2D>& edges, const QORMathPoint2D& arrowEnd, const QORMathVector2D& off,
                     double share);
bool HasArrowAtEdge(const std::vector<Segment2D>& edges, const Cover& place);
// An extension line runs over another face that lies in line with the measured one.
bool SeemsToComeFromOther(const Cover& size, const PartInView& part);
// The same of a diameter; or a line runs through a strange hole, or the value stands nearer to another feature that
// looks alike.
bool SeemsToMeanOther(const Cover& cover, const PartInView& part);
// Text lies on text, or a line of one family runs through a text of another.
bool CoversText(Feature& drawing);
bool CrossesAny(const Area& line, const Areas& others);
// Each leader would be taken for the other.
bool CrossesLeaders(const Feature& drawing);
// An extension line through the value of another size, or along the line of that.
bool ExtendsOverSize(const Feature& dimension);
// The line of another size, or an extension line of that, runs along its own.
bool IsContinued(const Feature& dimension);
// An arrow ends in the text of a symbol that stands on its surface.
bool HasArrowInSymbol(const Feature& drawing);

// What disturbs at the place of a drawing and what goes along with it, in the order of its weight.
struct Disturbance {
  auto operator<=>(const Disturbance&) const = default;

  bool seemsToMeanOther = false;  // than it measures
  Contact contact = Contact::None;
  bool isCloseBy = false;  // a line through a centre may pass others more closely than any other line
  bool isInHole = false;
  bool isOnEdge = false;
};
inline constexpr Disturbance WorstDisturbance{true, Contact::Text, true, true, true};
// What is left out will make room. Once it is bad enough, nobody asks how much worse it is.
Disturbance DisturbanceOf(const Features& group, const PartInView& part, const Features& leftOut = {},
                          const Disturbance& enough = WorstDisturbance);

// There may be no place where all is clear. Extension lines may cross dimension lines then; next, run through a text,
// since they get longer as their dimension gives way, a line through a centre close by one, and any close by an edge of
// the part; then lines may run along each other, and at last through texts. Arrows are left out of all these, but for
// the question whether another spot on the geometry would be better.
enum class Demand { ArrowsClear, AllClear, ExtensionsMayCross, ExtensionsMayCover, LinesMayMeet, TextsApart };
// How far the drawing has to go on in that direction to pass the next one that is in its way; 0 when none is. What
// hangs on it goes along, and so never is.
double WayPastNext(const Feature& drawing, const QORMathVector2D& direction, Demand demand);
// The same for what hangs on the first one, and for the part, where no drawing is in the way of that itself.
double WayPastNext(const Features& group, const QORMathVector2D& direction, Demand demand, const PartInView& part,
                   bool leavesHoles);

}  // namespace host
