#pragma once

#include "annotation/AnnotationStore.h"

namespace host::zeq {

// "QORZEQStatistical", the base of the three.
extern const LateType StatisticalType;
extern const LateType DeviationType;
extern const LateType CorrelatedDeviationType;
extern const LateType PointDistanceType;

namespace statistical {
inline constexpr PartKey Law{"Law"};
inline constexpr LinkKey PositioningSystem{"PositioningSystem"};
// Each place is a feature, so that it outlasts its point.
inline constexpr ChildrenKey Places{"Points"};
inline constexpr LinkKey Point{"Point"};  // of a place: a point of the document, or a connector
inline constexpr Attribute<QORMathVector> Direction{"Direction"};
inline constexpr Attribute<int> Scope{"DeviationType", 2};
inline constexpr Attribute<Reals> Values{"Values"};
inline constexpr Attribute<std::vector<QORMathVector>> Directions{"Directions"};
}  // namespace statistical

void InsertPoint(Feature& annotation, std::size_t place, Feature& point);
void PutPoint(Feature& place, Feature* point);
// The point of a place, in its own part; null when it or its instance is gone.
Feature* PointAt(const Feature& place);
bool HasLostPoint(const Feature& annotation);

}  // namespace host::zeq
