#include "drafting/Cover.h"

#include <algorithm>

#include "drafting/Detour.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionFooting.h"
#include "drafting/DimensionLineUp.h"
#include "drafting/FrameStore.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/RoomAtValue.h"
#include "drafting/TargetOfLink.h"
#include "drafting/TextStore.h"

namespace host {
namespace {

// What merely touches a line could be taken for a part of it.
constexpr double LineBreadth = 1;

Area CoveredByLine(const QORMathPoint2D& from, const QORMathPoint2D& to) {
  const QORMathVector2D aside = (to - from).Normalized().Turned(QORPI / 2) * (LineBreadth / 2);
  return {from - aside, to - aside, from + aside, to + aside};
}

void AddLine(const QORMathPoint2D& from, const QORMathPoint2D& to, Areas& areas) {
  if ((to - from).Norm() > QOREpsg) areas.push_back(CoveredByLine(from, to));
}

// No broader than the height of its characters, however long the value is. It runs on to a value beyond its end.
void AddDimensionLine(const Feature& dimension, const Area& text, Areas& areas, Areas& slimAreas) {
  Points2D course = CourseOfLine(dimension);
  const QORMathPoint2D value = FootOfValue(dimension), middle = course[course.size() / 2];
  if (value.DistanceTo(course.front()) < value.DistanceTo(course.back())) std::ranges::reverse(course);
  if (value.DistanceTo(middle) > course.back().DistanceTo(middle)) course.push_back(value);
  const double size = dimension.Get(TextSize);
  for (std::size_t each = 1; each < course.size(); ++each) {
    const QORMathPoint2D &from = course[each - 1], &to = course[each];
    const QORMathVector2D across = (to - from).Normalized().Turned(QORPI / 2);
    if (across.Norm() == 0) continue;
    double low = -LineBreadth / 2, high = LineBreadth / 2;
    for (const QORMathPoint2D& corner : text) {
      const double place = (corner - dimension.Get(DrawingPosition)) * across;
      low = std::max(std::min(low, place), -size);
      high = std::min(std::max(high, place), size);
    }
    areas.push_back({from + across * low, to + across * low, from + across * high, to + across * high});
    slimAreas.push_back(CoveredByLine(from, to));
  }
}

// Below the value of its size, a leader in line with that is one with the line under the value.
QORMathPoint2D StartBeyondValue(const Feature& leader, const Segment2D& firstStretch) {
  const auto [end, next] = firstStretch;
  const Feature* link = LinkOf(leader);
  const Feature* size = link && HoldsOnLine(*link) ? MasterBehind(*link) : nullptr;
  if (!size) return end;
  if (!QORIsNoLength((next - end) * DirectionOfDrawing(*size).Turned(QORPI / 2))) return end;
  const QORMathPoint2D start = StartOfExtension(*size, next - end);
  return QORIsNoLength(Segment2D{end, next}.DistanceTo(start)) ? start : end;
}

// On which it ends, seen from the side; none where the view looks at the surface.
QORMathVector2D OutlineUnder(const Feature& link) {
  const TargetOfLink target(link);
  const Spot spot = target.Held();
  return target.AngleAt(spot) ? target.WayOff(spot).Turned(QORPI / 2) : QORMathVector2D();
}

// What stands in line with a value is read on with that, even across a gap like that between two words.
Area TextWithMargin(const Cover& cover) {
  constexpr double MarginInLine = 3;
  if (cover.hangsOnValue) return WithMargin(cover.text, ReadTogether);
  return WithMargin(cover.text, cover.drawing->Is(DimensionDrawingType) ? MarginInLine : MarginOfText, MarginOfText);
}

// Notes and finishes may stand closer to them.
Area RoomAmongSizes(const Cover& cover) {
  const bool isAboutSize = cover.drawing->Is(FrameDrawingType) || cover.drawing->Is(DatumFeatureDrawingType);
  return isAboutSize ? WithMargin(cover.text, ReadTogether) : cover.text;
}

// Without extension lines, only on a face that is seen.
bool CanRunElsewhere(const Feature& dimension, bool hasExtensionLines) {
  if (hasExtensionLines) return MeasureOf(dimension) != Measure::Angle;
  const std::optional<Footing> footing = FootingOfFigure(dimension);
  return footing && !QORIsNoLength(footing->width);
}

}  // namespace

Cover::Cover(const Feature& drawing)
    : drawing(&drawing),
      hangsOnValue(drawing.Is(FrameDrawingType) && HangsOnValue(drawing)),
      text(BoxOfDrawing(drawing)),
      textWithMargin(TextWithMargin(*this)),
      roomAmongSizes(RoomAmongSizes(*this)) {
  for (const Feature* leader : AllLeadersOf(drawing)) AddLeader(*leader);
  slimLines = lines;
  if (drawing.Is(DimensionDrawingType)) AddDimension();
  whole = Round(WithTips());
  if (const QORMathVector2D way = DetourOf(drawing); way.Norm() > 0)
    for (QORMathPoint2D& corner : textBeforeDetour.emplace(text)) corner = corner - way;
}

void Cover::AddLeader(const Feature& leader) {
  const auto [firstStretch, strokes] = LeaderLines(leader);
  const QORMathPoint2D end = firstStretch.from, start = StartBeyondValue(leader, firstStretch);
  for (const Points2D& stroke : strokes)
    for (std::size_t point = 1; point < stroke.size(); ++point)
      AddLine(QORIsNoLength(end.DistanceTo(stroke[point - 1])) ? start : stroke[point - 1], stroke[point], lines);
  if (arrowEnds.empty() && !drawing->Is(DimensionDrawingType)) line = firstStretch;
  arrowEnds.push_back(end);
  AddTip(leader, firstStretch);
}

// As broad as the characters. In no direction does it reach further than these are high, so that an arrow may slant
// where an upright one may stand.
void Cover::AddTip(const Feature& leader, const Segment2D& firstStretch) {
  const Feature* link = LinkOf(leader);
  if (link && MasterBehind(*link)) return;
  const auto [end, next] = firstStretch;
  const double size = drawing->Get(TextSize);
  const QORMathVector2D way = (end - next).Normalized();
  const QORMathVector2D aside = way.Turned(QORPI / 2) * (size / 2), along = way * (size * std::sqrt(0.75));
  const QORMathPoint2D from = end - along, to = end + along;
  if (aside.Norm() == 0) return;
  tips.push_back({from - aside, to - aside, from + aside, to + aside});
  if (link && HoldsWhereClicked(*link) && LinkResolves(*link))
    clickedTips.push_back({tips.back(), OutlineUnder(*link)});
}

void Cover::AddDimension() {
  AddDimensionLine(*drawing, text, lines, slimLines);
  const auto [first, middle, last] = DimensionLineOf(*drawing);
  const std::optional<QORMathPoint2D> centre = CentreOfLine(*drawing);
  if (!centre) line = {first, last};
  for (const QORMathPoint2D& end : {first, last})
    if (centre && !QORIsNoLength(end.DistanceTo(*centre))) arrowEnds.push_back(end);
  const bool hasExtensionLines = HasExtensionLines(*drawing);
  liesOnFace = !centre && !hasExtensionLines;
  constexpr double LeastApart = 1;
  for (const Area& each : slimLines) narrowLines.push_back(WithMargin(each, 0, LeastApart));
  if (centre)
    AddLine(first, last, lineWithEnds);
  else if (CanRunElsewhere(*drawing, hasExtensionLines))
    AddLineWithEnds();
  if (!hasExtensionLines) return;
  const auto starts = StartsOfExtensionLines(*drawing);
  AddLine(starts.front(), first, extensionLines);
  AddLine(starts.back(), last, extensionLines);
}

void Cover::AddLineWithEnds() {
  const QORMathVector2D ahead = (line.to - line.from).Normalized() * (LineBreadth / 2);
  AddLine(line.from - ahead, line.to + ahead, lineWithEnds);
}

Areas Cover::All() const {
  Areas all{textWithMargin, roomAmongSizes};
  for (const Areas* each : {&lines, &extensionLines, &lineWithEnds}) all.insert(all.end(), each->begin(), each->end());
  return all;
}

Areas Cover::WithTips() const {
  Areas areas = All();
  areas.insert(areas.end(), tips.begin(), tips.end());
  return areas;
}

bool Cover::StandsLike(const Cover& other) const {
  const auto isSame = [](const QORMathPoint2D& a, const QORMathPoint2D& b) { return QORIsNoLength(a.DistanceTo(b)); };
  return std::ranges::equal(text, other.text, isSame) && std::ranges::equal(whole, other.whole, isSame);
}

const Areas& Cover::LinesBeside(const Cover& other) const {
  return liesOnFace && other.drawing->Is(DimensionDrawingType) ? narrowLines : lines;
}

CoveredArea::CoveredArea(const Area& area) {
  const auto [left, right] = std::ranges::minmax(area, {}, &QORMathPoint2D::x);
  const auto [low, high] = std::ranges::minmax(area, {}, &QORMathPoint2D::y);
  from = {left.x, low.y};
  to = {right.x, high.y};
}

}  // namespace host
