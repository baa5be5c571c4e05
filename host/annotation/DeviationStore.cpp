/*
 * Defines the stored types of statistical annotations and manages the points they refer to. An
 * annotation owns places, and a place links to a point directly or through a connector. Changes of
 * that link go through PutPoint, which also clears away connectors that nothing uses any more.
 */
#include "annotation/DeviationStore.h"

#include <algorithm>

#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"

namespace host::zeq {
namespace {

const LateType PointPlaceType{{.name = "QORZEQPointPlace",
                               .keys = {&statistical::Point},
                               .removing = [](Feature& place) { PutPoint(place, nullptr); }}};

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

void PutPoint(Feature& place, Feature* point) {
  Feature* former = Feature::Of(place.Get(statistical::Point), ConnectorType);
  place.Set(statistical::Point, point);
  // Tested after the link has changed, so the place's own former link no longer counts. Putting
  // the same connector again keeps it, because the place still points at it. Points that are no
  // connectors are never removed here.
  if (former && former->PointedAtBy().empty()) former->Remove();
}

Feature* PointAt(const Feature& place) {
  Feature* point = place.Get(statistical::Point);
  // The link alone is not enough: a point without a shape counts as lost.
  if (!ShapeOf(point)) return nullptr;
  return point->Is(ConnectorType) ? point->Get(connector::Element) : point;
}

bool HasLostPoint(const Feature& annotation) {
  return std::ranges::any_of(annotation.Items(statistical::Places), [](Feature* place) { return !PointAt(*place); });
}

}  // namespace host::zeq
