#pragma once

// What a single drawing covers.

#include <algorithm>

#include "drafting/Area.h"
#include "math/Segment.h"

namespace host {

// Round a text. Without it, the value of one size and that of another would read as a single number.
inline constexpr double MarginOfText = 1;

// So near to a value, a frame is read with that.
inline constexpr double ReadTogether = 4;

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
  Areas WithTips() const;
  // With its text there, and its lines reaching as far.
  bool StandsLike(const Cover& other) const;
  // A size on its face may have little room beside the next one: there, its line is hardly broader than it looks.
  const Areas& LinesBeside(const Cover& other) const;

  const Feature* drawing;
  bool hangsOnValue;        // a frame that would be read with any other value that comes near
  bool liesOnFace = false;  // a size without extension lines, seen from the side
  Area text, textWithMargin;
  Area roomAmongSizes;  // a frame or datum that they leave this isn't read with any of them
  // Leaders; of a dimension its line, as broad as the value beside it, so that stacked dimensions stay legible.
  Areas lines;
  Areas narrowLines;  // of a dimension, as close as another one may come where there is little room
  Areas slimLines;    // as broad as they look
  Areas extensionLines;
  // The straight line of a size that can run elsewhere, with its ends, or turn round its centre: an extension line
  // would seem to continue it.
  Areas lineWithEnds;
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
  void AddLineWithEnds();
};

// Upright to the view.
struct CoveredArea {
  explicit CoveredArea(const Area& area);
  explicit CoveredArea(const Feature& drawing) : CoveredArea(BoxOfDrawing(drawing)) {}
  // Wholly on one side: true for most edges of a part, and told at once.
  bool LiesBeside(const Segment2D& line) const {
    return std::max(line.from.x, line.to.x) < from.x || std::min(line.from.x, line.to.x) > to.x ||
           std::max(line.from.y, line.to.y) < from.y || std::min(line.from.y, line.to.y) > to.y;
  }

  QORMathPoint2D from, to;
};

}  // namespace host
