#include "annotation/Standards.h"

#include <algorithm>

#include "annotation/DimensionStore.h"
#include "annotation/Tolerances.h"

namespace host::zeq {
namespace {

bool ShowsMaterialCondition(const Feature& tolerance) {
  return tolerance.Get(MaterialCondition) != QORModifierNone && Admits(tolerance, &Characteristic::materialCondition);
}

bool ShowsDatumModifiers(const Feature& tolerance) {
  return CharacteristicOf(tolerance).datumModifiers &&
         std::ranges::any_of(tolerance.Items(DatumModifiers),
                             [](const Feature* each) { return each->Get(MaterialCondition) != QORModifierNone; });
}

bool ShowsControlledRadius(const Feature& dimension) { return dimension.Get(ControlRadius) && FollowsAsme(dimension); }

}  // namespace

bool HasLostModifier(const Feature& copy, const Feature& original) {
  const auto isLost = [&](bool (*shows)(const Feature&)) { return shows(original) && !shows(copy); };
  return original.Is(ToleranceType) ? isLost(ShowsMaterialCondition) || isLost(ShowsDatumModifiers)
                                    : original.Is(DimensionType) && isLost(ShowsControlledRadius);
}

}  // namespace host::zeq
