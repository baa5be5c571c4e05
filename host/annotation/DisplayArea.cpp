/*
 * Finds the rectangle around what a view shows. The outlines of the drawings in the view and in
 * its component views are gathered as points in the axes of the view, and their extremes are
 * widened by a margin.
 */
#include "annotation/DisplayArea.h"

#include <algorithm>

#include "annotation/ViewPlanes.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/LeaderStore.h"
#include "drafting/MeasuredBox.h"

namespace host::zeq {
namespace {

Points2D OutlineOf(const Feature& drawing) {
  const DrawingBox box = BoxOfDrawing(drawing);
  Points2D outline(box.begin(), box.end());
  for (const Feature* leader : AllLeadersOf(drawing))
    std::ranges::copy(leader->Get(LeaderPoints), std::back_inserter(outline));
  // What follows asks for parts that belong to a dimension drawing, so other drawings end here.
  if (!drawing.Is(DimensionDrawingType)) return outline;
  std::ranges::copy(DimensionLineOf(drawing), std::back_inserter(outline));
  if (HasExtensionLines(drawing)) std::ranges::copy(StartsOfExtensionLines(drawing), std::back_inserter(outline));
  return outline;
}

}  // namespace

std::vector<QORMathPoint2D> DisplayAreaOf(const Feature& view) {
  constexpr double Margin = 10, HalfOfEmptyArea = 50;
  if (!view.Get(HasDisplayArea)) return {};
  Points2D points;
  // A component has axes of its own, so its points go through space into those of the view.
  const auto addWhatIsIn = [&](const Feature& part) {
    for (const Feature* drawing : DrawingsIn(part))
      for (const QORMathPoint2D& point : OutlineOf(*drawing))
        points.push_back(PlaneOfView(view).To2D(PlaneOfView(part).To3D(point)));
  };
  addWhatIsIn(view);
  for (const Feature* component : view.Items(ComponentViews)) addWhatIsIn(*component);
  const double margin = points.empty() ? HalfOfEmptyArea : Margin;
  if (points.empty()) points.emplace_back();
  const auto [left, right] = std::ranges::minmax(points, {}, &QORMathPoint2D::x);
  const auto [bottom, top] = std::ranges::minmax(points, {}, &QORMathPoint2D::y);
  return {{left.x - margin, bottom.y - margin}, {right.x + margin, top.y + margin}};
}

}  // namespace host::zeq
