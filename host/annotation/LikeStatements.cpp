#include "annotation/LikeStatements.h"

#include "annotation/AnnotationStore.h"
#include "annotation/DimensionStore.h"
#include "annotation/Tolerances.h"
#include "drafting/DimensionDrawingStore.h"

namespace host::zeq {

const LateType* TypeSpeakingOfAll(const Feature& annotation) {
  if (annotation.Is(BasicDimensionType)) return nullptr;
  for (const LateType* type : {&AnyDimensionType, &ToleranceType, &DatumType, &RoughnessType})
    if (annotation.Is(*type)) return type;
  return nullptr;
}

bool SayTheLike(const Feature& a, const Feature& b) {
  if (a.Is(ToleranceType)) return CharacteristicOf(a).symbol == CharacteristicOf(b).symbol;
  const Feature *first = Feature::Of(a.Get(Drawing), DimensionDrawingType),
                *second = Feature::Of(b.Get(Drawing), DimensionDrawingType);
  const auto isOfThread = [](const Feature& size) { return size.Find(dim::Designation) != nullptr; };
  return !first || !second || (MeasureOf(*first) == MeasureOf(*second) && isOfThread(*first) == isOfThread(*second));
}

}  // namespace host::zeq
