#pragma once

// What drawings cover in their view.

#include "drafting/Area.h"
#include "math/Segment.h"

namespace host {

class FormerGeometry;

// Round a text. Without it, the value of one size and that of another would read as a single number.
inline constexpr double MarginOfText = 1;

// So near to the lines of a size, an arrow would seem to be about what that measures.
inline constexpr double ClearOfSize = 5.5;

// Of an arrow that stays where the user has clicked.
struct ClickedTip {
  Area room;
  QORMathVector2D outline;  // of its surface, if it ends on that
};

struct Cover {
  explicit Cover(const Feature& drawing);
  Areas All() const;
  // A size on its face can't go further off the next one: there, its line is no broader than it looks.
  const Areas& LinesBeside(const Cover& other) const;

  const Feature* drawing;
  bool liesOnFace = false;  // a size without extension lines, seen from the side
  Area text, textWithMargin;
  // Leaders; of a dimension its line, as broad as the value beside it, so that stacked dimensions stay legible.
  Areas lines;
  Areas slimLines;  // the same, as broad as they look
  Areas extensionLines;
  // The line of a size that can stand anywhere on its face, with its ends, or turn round its centre: an extension line
  // would seem to continue it.
  Areas lineOnFace;
  Points2D arrowEnds;  // of leaders and of the size of a circle
  Segment2D line;      // of a dimension, else from the end of the first arrow to its next point
  // Where its arrows touch geometry. In line with a size they would mean the axis.
  Areas tips;
  std::vector<ClickedTip> clickedTips;
  Area whole;                            // upright, round all of these
  std::optional<Area> textBeforeDetour;  // a change there may call it back

private:
  void AddLeader(const Feature& leader);
  void AddTip(const Feature& leader, const Segment2D& firstStretch);
  void AddDimension();
  void AddLineOnFace();
};

bool RunsAlong(const Area& line, const QORMathVector2D& direction);

// Upright to the view.
struct CoveredArea {
  explicit CoveredArea(const Area& area);
  explicit CoveredArea(const Feature& drawing) : CoveredArea(BoxOfDrawing(drawing)) {}

  QORMathPoint2D from, to;
};

// So that no question has to read it whole when it has filled.
void WatchNewView(const Feature& view);
// What the other drawings of its view cover near the text and the lines of a drawing. No question looks at the whole
// view. Nothing where more than `Crowd` drawings lie: no place is clear there.
inline constexpr std::size_t Crowd = 200;
std::optional<std::vector<const Cover*>> CoversNear(const Feature& drawing, const Cover& own);
// The same in a room, but for what the guest covers.
std::optional<std::vector<const Cover*>> CoversIn(const Area& room, const Feature& guest);
// The same for a drawing where it is now, perhaps without those that can't touch it.
std::optional<std::vector<const Cover*>> CoversRound(const Feature& drawing);
// Those near it that pass the test, to be moved: no cover outlasts that. None in a crowd.
template <class Test>
Features DrawingsNear(const Feature& drawing, const Cover& own, Test test) {
  Features drawings;
  for (const Cover* each : CoversNear(drawing, own).value_or(std::vector<const Cover*>()))
    if (test(*each)) drawings.push_back(const_cast<Feature*>(each->drawing));
  return drawings;
}

// All dimensions of a view, without a look at its thousands of texts.
Features DimensionsIn(const Feature& view);

// What lies near faces that have changed, but for crowds.
Features DrawingsNearChange(const FormerGeometry& former);
// In products, all whose arrows another part may have come before, or gone from: also by a change of its depth alone.
Features DrawingsWithArrowsNearChange(const FormerGeometry& former);

// What it covers itself, until any drawing changes.
const Cover& CoverNow(const Feature& drawing);
// What it covered before the present update and what has led to that; null when it was made since then.
const Cover* CoverBefore(const Feature& drawing);
// The same before the undo step that isn't over yet.
const Cover* CoverBeforeStep(const Feature& drawing);

// Whether any text of the view lies there, at least partly; that of the guest, which is to move there, doesn't count.
bool HasTextIn(const Feature& view, const Area& room, const Feature* guest = nullptr);
// The same for leaders and for the ends of arrows.
bool HasLeaderIn(const Feature& view, const Area& room, const Feature* guest);
bool HasArrowIn(const Feature& view, const Area& room, const Feature* guest);
// Whether a dimension line comes that near to the point.
bool HasLineOfSizeNear(const Feature& view, const QORMathPoint2D& point, double distance, const Feature* guest);
// The same for extension lines, but for those that run in that direction.
bool HasExtensionLineNear(const Feature& view, const QORMathPoint2D& point, double distance,
                          const QORMathVector2D& exempt, const Feature* guest);

}  // namespace host
