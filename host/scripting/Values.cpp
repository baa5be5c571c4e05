/*
 * Turns script values into numbers and lists of objects. The integer conversion goes through the
 * one to double, so both accept the same kinds of value.
 */
#include "scripting/Values.h"

#include <limits>

#include "component/Text.h"

HRESULT ConvertVariant(const QORScriptVariant& variant, double& number) {
  if (const double* real = variant.As<double>()) return GiveValue(&number, *real);
  if (const bool* flag = variant.As<bool>()) return GiveValue(&number, *flag);
  const QORScriptString* text = variant.As<QORScriptString>();
  const std::optional<double> parsed = text ? host::ParseNumber(text->Utf8()) : std::nullopt;
  return parsed ? GiveValue(&number, *parsed) : E_FAIL;
}

HRESULT ConvertVariant(const QORScriptVariant& variant, int& number) {
  double real = 0;
  // The range is checked before the cast, which is undefined for a double beyond int. NaN fails
  // the comparison too; 2.9 gives 2 and -2.9 gives -2.
  const bool fits = SUCCEEDED(ConvertVariant(variant, real)) && std::abs(real) <= std::numeric_limits<int>::max();
  return fits ? GiveValue(&number, static_cast<int>(real)) : E_FAIL;
}

std::vector<QORBaseUnknown_var> ConvertSafeArrayVariant(const QORScriptVariant& array) {
  std::vector<QORBaseUnknown_var> objects;
  if (const auto* items = array.As<QORScriptVariant::Array>())
    for (const QORScriptVariant& item : *items)
      objects.push_back(item.As<QORBaseUnknown_var>() ? *item.As<QORBaseUnknown_var>() : nullptr);
  return objects;
}
