#include "drafting/SizeOnWall.h"

#include <algorithm>

#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionFooting.h"
#include "geometry/PartOutline.h"
#include "geometry/ProductStore.h"
#include "ttrs/SeenFace.h"

namespace host {
namespace {

// Also the depth of a keyway from the far side of a bore.
bool MeasuresWall(const Feature& dimension) {
  if (IsSizeOfRound(dimension)) return true;
  if (MeasureOf(dimension) != Measure::Distance) return false;
  const auto [start, end] = StartsOfExtensionLines(dimension);
  const auto line = DimensionLineOf(dimension);
  return QORIsNoLength(start.DistanceTo(line.front())) && QORIsNoLength(end.DistanceTo(line.back()));
}

struct Wall {
  static std::optional<Wall> Of(const Feature& dimension) {
    if (!MeasuresWall(dimension)) return std::nullopt;
    for (const Feature* end : EndsOf(dimension))
      if (Feature* element = end->Get(dimend::Element))
        if (std::optional<Wall> wall = Of(dimension, *element)) return wall;
    return std::nullopt;
  }
  static std::optional<Wall> Of(const Feature& dimension, Feature& element) {
    Feature* face = element.Is(ConnectorType) ? element.Get(connector::Element) : &element;
    const std::optional<Shape> shape = face && face->Is(FaceType) ? ShapeOf(face) : std::nullopt;
    if (!shape || !shape->Is(Shape::Kind::Cylinder)) return std::nullopt;
    const QORMathPlane view = MannerOf(dimension).plane;
    const Feature* instance = PartShowing(element).second;
    const QORMathTransformation placement = PlacementOf(instance);
    const QORMathLine axis(placement * shape->Origin(), placement * shape->Direction());
    if (!axis.GetDirection().IsOrthogonal(view.GetNormal())) return std::nullopt;
    return Wall{view, axis, StretchesSeen(*face, placement.Inverse() * view, instance)};
  }

  double PlaceOf(const QORMathPoint2D& foot) const { return axis.GetParameter(view.To3D(foot)); }
  const Extent* StretchAt(double place) const {
    const auto found = std::ranges::find_if(seen, [&](const Extent& each) { return each.Holds({place, place}); });
    return found == seen.end() ? nullptr : &*found;
  }

  QORMathPlane view;
  QORMathLine axis;
  const std::vector<Extent>& seen;
};

// Well off its ends or, where it is short, in the middle of it.
double NearestOn(const Extent& stretch, double place) {
  constexpr double OffEnd = 10;
  const double margin = std::min((stretch.to - stretch.from) / 2, OffEnd);
  return std::clamp(place, stretch.from + margin, stretch.to - margin);
}

}  // namespace

bool ShowsWall(const Feature& dimension) {
  const std::optional<Wall> wall = Wall::Of(dimension);
  return wall && wall->StretchAt(wall->PlaceOf(FootOfValue(dimension)));
}

std::optional<Extent> RoomOnWall(const Feature& dimension, const QORMathVector2D& along) {
  const std::optional<Wall> wall = Wall::Of(dimension);
  const double place = wall ? wall->PlaceOf(FootOfValue(dimension)) : 0;
  const Extent* stretch = wall ? wall->StretchAt(place) : nullptr;
  if (!stretch) return std::nullopt;
  const Extent room{stretch->from - place, stretch->to - place};
  return wall->view.To2D(wall->axis.GetDirection()) * along > 0 ? room : Extent{-room.to, -room.from};
}

QORMathVector2D WayIntoSight(const Feature& dimension, const QORMathPoint2D& foot) {
  const std::optional<Wall> wall = Wall::Of(dimension);
  const double place = wall ? wall->PlaceOf(foot) : 0;
  if (!wall || wall->seen.empty() || wall->StretchAt(place)) return {};
  const auto wayTo = [&](const Extent& stretch) { return NearestOn(stretch, place) - place; };
  const Extent& nearest = std::ranges::min(wall->seen, {}, [&](const Extent& each) { return std::abs(wayTo(each)); });
  return wall->view.To2D(wall->axis.GetDirection()) * wayTo(nearest);
}

}  // namespace host
