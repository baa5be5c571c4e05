#include "annotation/AreaRelation.h"

#include <algorithm>
#include <functional>

#include "annotation/Datums.h"
#include "annotation/MemberView.h"
#include "annotation/ToleranceStore.h"
#include "component/Errors.h"
#include "component/Registration.h"
#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/SeenFace.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

// Points spread over the shape, and just short of its bounds: neighbours that only touch share none of these points.
Points SamplesOf(const Shape& shape) {
  constexpr int Steps = 16;
  constexpr double Margin = 1e-3;
  const QORMathPoint inner = shape.PointOn();
  Points samples{inner};
  for (const QORMathPoint& bound : shape.Boundary())
    for (int step = 0; step < Steps; ++step)
      samples.push_back(shape.Nearest(bound + (inner - bound) * (Margin + double(step) / Steps)));
  return samples;
}

// An element of the geometry, where its instance shows it.
struct Area : Shape {
  // The part may have a hole there.
  bool Shows(const QORMathPoint& point) const {
    return Holds(point) && (!element->Is(FaceType) || !IsCutOrCovered(*element, intoPart * point));
  }

  Feature* element;
  QORMathTransformation intoPart;
};

std::vector<Area> AreasOf(Feature& ttrs) {
  std::vector<Area> areas;
  for (const Feature* rge : RGEsOf(ttrs)) {
    const Referent referent = Referent::Of(*rge);
    const QORMathTransformation placement = PlacementOf(referent.instance), intoPart = placement.Inverse();
    for (Feature* element : referent.elements) areas.push_back({placement * *ShapeOf(element), element, intoPart});
  }
  return areas;
}

// A shape that only passes through the other one is not on it.
bool RunsOn(const Area& shape, const Area& other) {
  if (shape.Dimension() > other.Dimension()) return false;
  const Points samples = SamplesOf(shape);
  if (std::ranges::none_of(samples, [&](const QORMathPoint& point) { return other.Shows(point); })) return false;
  if (other.Is(Shape::Kind::Plane)) {
    const auto isInPlane = [&](const QORMathPoint& point) { return QORIsNoLength(other.frame.DepthOf(point)); };
    return std::ranges::all_of(samples, isInPlane);
  }
  return shape.Dimension() == 2 ? LieOnOneSurface(shape, other)
                                : std::ranges::all_of(samples, std::bind_front(&Shape::Holds, &other));
}

bool IsCovered(const Shape& shape, const std::vector<Area>& covers) {
  return std::ranges::all_of(SamplesOf(shape), [&](const QORMathPoint& point) {
    return std::ranges::any_of(covers, [&](const Shape& cover) { return cover.Holds(point); });
  });
}

const Feature* SurfaceUnder(const Feature& annotation) {
  return annotation.Is(DatumType) ? SurfaceOfDatum(annotation) : MainSupportOf(annotation);
}

}  // namespace

std::optional<QORZEQAreaRelation> RelationOfAreas(Feature& restricted, Feature& restricting) {
  if (HasLostGeometry(restricted) || HasLostGeometry(restricting)) return std::nullopt;
  const std::vector<Area> whole = AreasOf(restricted), limits = AreasOf(restricting);
  const auto isUnknown = [](const Shape& shape) { return shape.Is(Shape::Kind::FreeForm); };
  if (std::ranges::any_of(whole, isUnknown) || std::ranges::any_of(limits, isUnknown)) return std::nullopt;
  if (std::ranges::all_of(whole, [&](const Shape& shape) { return IsCovered(shape, limits); }))
    return QORZEQAreaRelation::Covers;
  const auto liesOnWhole = [&](const Area& limit) {
    return std::ranges::any_of(whole, [&](const Area& shape) { return RunsOn(limit, shape) || RunsOn(shape, limit); });
  };
  return std::ranges::all_of(limits, liesOnWhole) ? QORZEQAreaRelation::Restricts : QORZEQAreaRelation::NothingInCommon;
}

bool RestrictsNothing(const Feature& annotation) {
  if (!annotation.Is(RestrictedAreaType)) return false;
  const auto areas = annotation.Items(Supports);
  if (areas.size() != 2) return true;
  const auto relation = RelationOfAreas(*areas[1], *areas[0]);
  return relation && relation != QORZEQAreaRelation::Restricts;
}

// An annotation that was connected or pasted to other geometry has left the area.
bool StandsOnFaultyArea(const Feature& annotation) {
  const Feature* support = SurfaceUnder(annotation);
  const Feature* area = annotation.Get(BearingArea);
  if (!support) return false;
  if (!area) return std::cmp_equal(annotation.Get(GeometryOfLostArea), support->Number());
  return support == MainSupportOf(*area) && (RestrictsNothing(*area) || HasLostGeometry(*area->Items(Supports).back()));
}

void LeaveAnnotationsBehind(Feature& area) {
  for (Feature* annotation : area.PointedAtBy(BearingArea))
    if (const Feature* support = SurfaceUnder(*annotation); support && support == MainSupportOf(area))
      annotation->Set(GeometryOfLostArea, static_cast<int>(support->Number()));
}

class RestrictedAreaView : public MemberView, public QORIZEQRestrictedArea {
public:
  HRESULT Update() override {
    return OkIf(Self().Items(Supports).size() == 2 && QORXHContext::Run([&] { Self().Update(); }));
  }
};
QOR_EXTENSION(RestrictedAreaView, "QORZEQRestrictedArea", QORIZEQRestrictedArea)

}  // namespace host::zeq
