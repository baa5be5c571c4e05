/*
 * Gathers what a drawing covers: the box of its text, its leaders and, for a dimension, the
 * dimension line and extension lines. The constructor does so once, so a cover shows the drawing
 * as it stood then; `All()` gives the same as areas.
 */
#include "drafting/Cover.h"

#include <algorithm>

#include "drafting/DimensionDrawingStore.h"
#include "drafting/LeaderStore.h"
#include "drafting/MeasuredBox.h"

namespace host {
namespace {

void AddLine(const QORMathPoint2D& from, const QORMathPoint2D& to, Lines2D& lines) {
  if (!QORIsNoLength(from.DistanceTo(to))) lines.push_back({from, to});
}

void AddCourse(const Points2D& course, Lines2D& lines) {
  for (std::size_t each = 1; each < course.size(); ++each) AddLine(course[each - 1], course[each], lines);
}

// The dimension line, and on to a value that stands beyond its end.
Points2D CourseToValue(const Feature& dimension) {
  Points2D course = CourseOfLine(dimension);
  const QORMathPoint2D value = FootOfValue(dimension), middle = course[course.size() / 2];
  // The end nearer to the value comes last. On a line from 0 over 10 to 20, a value at -5 turns
  // the course round and, 15 from the middle against 10, is added; one at 4 adds nothing.
  if (value.DistanceTo(course.front()) < value.DistanceTo(course.back())) std::ranges::reverse(course);
  if (value.DistanceTo(middle) > course.back().DistanceTo(middle)) course.push_back(value);
  return course;
}

}  // namespace

Cover::Cover(const Feature& drawing) : drawing(&drawing), text(BoxOfDrawing(drawing)) {
  for (const Feature* leader : AllLeadersOf(drawing)) {
    for (const Points2D& stroke : StrokesOfLeader(*leader)) AddCourse(stroke, lines);
    arrowEnds.push_back(leader->Get(LeaderPoints).front());
  }
  if (drawing.Is(DimensionDrawingType)) {
    AddCourse(CourseToValue(drawing), lines);
    if (HasExtensionLines(drawing)) {
      const auto [first, middle, last] = DimensionLineOf(drawing);
      const auto [start, end] = StartsOfExtensionLines(drawing);
      AddLine(start, first, extensionLines);
      AddLine(end, last, extensionLines);
    }
  }
  constexpr double Beside = 3;
  // Has to come last, since `All()` reads the text and both sets of lines.
  whole = WithMargin(Round(All()), Beside);
}

Areas Cover::All() const {
  Areas all{text};
  for (const Lines2D* each : {&lines, &extensionLines})
    for (const Segment2D& line : *each) all.push_back(AreaOf(line));
  return all;
}

CoveredArea::CoveredArea(const Area& area) {
  // Each direction is taken by itself, so a turned area gets a rectangle larger than itself.
  const auto [left, right] = std::ranges::minmax(area, {}, &QORMathPoint2D::x);
  const auto [low, high] = std::ranges::minmax(area, {}, &QORMathPoint2D::y);
  from = {left.x, low.y};
  to = {right.x, high.y};
}

}  // namespace host
