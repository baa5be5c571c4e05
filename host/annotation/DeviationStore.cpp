#include "annotation/DeviationStore.h"

#include <algorithm>

#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"

namespace host::zeq {
namespace {

void ReleaseConnector(Feature& place) {
  Feature* connector = Feature::Of(place.Get(statistical::Point), ConnectorType);
  place.Set(statistical::Point, nullptr);
  if (connector && connector->PointedAtBy().empty()) connector->Remove();
}

const LateType PointPlaceType{
    {.name = "QORZEQPointPlace", .keys = {&statistical::Point}, .removing = ReleaseConnector}};

}  // namespace

const LateType StatisticalType{{.name = "QORZEQStatistical",
                                .base = &AnnotationType,
                                .keys = {&statistical::Law, &statistical::PositioningSystem, &statistical::Places}}};
const LateType DeviationType{
    {.name = "QORZEQDeviation", .base = &StatisticalType, .keys = {&statistical::Direction, &statistical::Scope}}};
const LateType CorrelatedDeviationType{{.name = "QORZEQDeviationCorrelated",
                                        .base = &StatisticalType,
                                        .keys = {&statistical::Values, &statistical::Directions, &statistical::Scope}}};
const LateType PointDistanceType{
    {.name = "QORZEQDistancePtPt", .base = &StatisticalType, .keys = {&statistical::Direction}}};

void InsertPoint(Feature& annotation, std::size_t place, Feature& point) {
  Feature& made = Feature::Create(*annotation.Document(), PointPlaceType);
  made.Set(statistical::Point, &point);
  annotation.Insert(statistical::Places, place, &made);
}

Feature* PointAt(const Feature& place) {
  Feature* point = place.Get(statistical::Point);
  if (!ShapeOf(point)) return nullptr;
  return point->Is(ConnectorType) ? point->Get(connector::Element) : point;
}

bool HasLostPoint(const Feature& annotation) {
  return std::ranges::any_of(annotation.Items(statistical::Places), [](Feature* place) { return !PointAt(*place); });
}

}  // namespace host::zeq
