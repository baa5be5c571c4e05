#include "annotation/Standards.h"

#include <algorithm>

#include "annotation/DimensionStore.h"
#include "annotation/Tolerances.h"

namespace host::zeq {
namespace {

bool ShowsMaterialCondition(const Feature& tolerance) {
  return ConditionWrittenFor(tolerance, tolerance) != QORModifierNone &&
         Admits(tolerance, &Characteristic::materialCondition);
}

bool ShowsDatumModifiers(const Feature& tolerance) {
  return CharacteristicOf(tolerance).datumModifiers &&
         std::ranges::any_of(tolerance.Items(DatumModifiers), [&](const Feature* each) {
           return ConditionWrittenFor(tolerance, *each) != QORModifierNone;
         });
}

}  // namespace

int ModifiersOf(const Feature& annotation) {
  if (annotation.Is(ToleranceType))
    return ShowsMaterialCondition(annotation) | ShowsDatumModifiers(annotation) << 1 |
           (annotation.Get(HasShiftedProfile) && WritesShift(annotation)) << 2;
  return annotation.Is(DimensionType) && annotation.Get(ControlRadius) && FollowsAsme(annotation);
}

}  // namespace host::zeq
