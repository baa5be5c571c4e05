#include "annotation/DimensionLimits.h"

#include "knowledge/ParameterStore.h"

namespace host::zeq {

bool IsDimensionType(int code) { return code >= QORZEQLinearDimension && code <= QORZEQOrientedAngularDimension; }

bool IsAngular(const Feature& dimension) {
  const int code = dimension.Get(DimensionCode);
  return code == QORZEQAngularDimension || code == QORZEQOrientedAngularDimension;
}

void SetTypeOfDimension(Feature& dimension, int code) {
  dimension.Set(DimensionCode, code);
  const Quantity quantity = IsAngular(dimension) ? Quantity::Angle : Quantity::Length;
  for (const PartKey* key : {&UpperLimit, &LowerLimit, &SimpleLimitValue}) {
    Feature* limit = dimension.Get(*key);
    if (limit && QuantityOf(*limit) == quantity) continue;
    if (limit) limit->Remove();
    dimension.Set(*key, &CreateParameter(*dimension.Document(), quantity, key->name));
  }
  if (!dimension.Get(TabulatedValue)) SetText(dimension, TabulatedValue, {});
}

}  // namespace host::zeq
