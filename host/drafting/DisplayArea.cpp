/*
 * Keeps the display area of a view as two corners, lower left and upper right, measured from the
 * outlines of its drawings and their leader points. Making and removing both forget the carried
 * corners. After a turn, CarryDisplayArea reads the new plane from the view, so that plane has to
 * be set before the call.
 */
#include "drafting/DisplayArea.h"

#include <algorithm>

#include "drafting/LeaderStore.h"
#include "model/Archive.h"

namespace host {
namespace {

constexpr double Margin = 10;
constexpr double HalfOfEmptyArea = 50;
// The four corners of the area as it was made, turned with the view since then.
constexpr Attribute<Points2D> AreaMade{"AreaMade"};
const UndeclaredKeys ofTurnedView{&AreaMade};

void AddOutline(Points2D& points, const Feature& drawing) {
  std::ranges::copy(BoxOfDrawing(drawing), std::back_inserter(points));
  for (const Feature* leader : AllLeadersOf(drawing))
    std::ranges::copy(leader->Get(LeaderPoints), std::back_inserter(points));
}

Points2D AreaRound(const Points2D& points, double margin) {
  const auto [left, right] = std::ranges::minmax(points, {}, &QORMathPoint2D::x);
  const auto [bottom, top] = std::ranges::minmax(points, {}, &QORMathPoint2D::y);
  return {{left.x - margin, bottom.y - margin}, {right.x + margin, top.y + margin}};
}

}  // namespace

void MakeDisplayArea(Feature& view) {
  Points2D points;
  for (const Feature* drawing : view.Items(DrawingsOfView)) AddOutline(points, *drawing);
  // The inner braces give one default point, since minmax needs at least one. An empty view so
  // gets a square of side 100.
  view.Set(DisplayArea, points.empty() ? AreaRound({{}}, HalfOfEmptyArea) : AreaRound(points, Margin));
  view.Set(AreaMade, {});
}

void RemoveDisplayArea(Feature& view) {
  view.Set(DisplayArea, {});
  view.Set(AreaMade, {});
}

Features DrawingsInDisplayArea(const Feature& view) {
  const Points2D area = view.Get(DisplayArea);
  if (area.empty()) return {};
  // A carried area has no margin, so outlines may touch its border; without this tolerance
  // rounding could drop them.
  const QORMathVector2D rounding(QORFunctionEpsg(), QORFunctionEpsg());
  const QORMathBox2D whole(area[0] - rounding, area[1] + rounding);
  Features shown = view.Get(DrawingsOfView);
  std::erase_if(shown, [&](const Feature* drawing) {
    Points2D outline;
    AddOutline(outline, *drawing);
    return !std::ranges::all_of(outline, [&](const QORMathPoint2D& point) { return whole.Contains(point); });
  });
  return shown;
}

void CarryDisplayArea(Feature& view, const QORMathPlane& former, const Features& shown) {
  const Points2D area = view.Get(DisplayArea);
  if (area.empty()) return;
  Points2D corners = view.Get(AreaMade);
  // Later turns start from the stored corners, not from the box around them. A square of side 100
  // turned by 45 degrees needs a box of 141; turned back it is 100 again, where the box's own
  // corners would give 200.
  if (corners.empty()) corners = {area[0], {area[1].x, area[0].y}, area[1], {area[0].x, area[1].y}};
  for (QORMathPoint2D& corner : corners) corner = view.Get(DraftingPlane).To2D(former.To3D(corner));
  // Stored before the outlines join in, so that room made for drawings at one angle isn't carried
  // to the next.
  view.Set(AreaMade, corners);
  for (const Feature* drawing : shown) AddOutline(corners, *drawing);
  view.Set(DisplayArea, AreaRound(corners, 0));
}

}  // namespace host
