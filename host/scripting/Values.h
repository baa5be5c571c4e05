#pragma once

// What scripts hand to automation objects.

#include <variant>
#include <vector>

#include "component/Handle.h"
#include "component/Strings.h"

using QORScriptString = QORUnicodeString;

// Nothing, a number, a boolean, a text, an object or an array.
struct QORScriptVariant {
  using Array = std::vector<QORScriptVariant>;

  // Null when it holds something else.
  template <class T>
  const T* As() const {
    return std::get_if<T>(&value);
  }

  std::variant<std::monostate, double, bool, QORScriptString, QORBaseUnknown_var, Array> value;
};

// A number, a boolean, or a text that is a number. An integer loses its fraction, and fails when it doesn't fit.
HRESULT ConvertVariant(const QORScriptVariant& variant, double& number);
HRESULT ConvertVariant(const QORScriptVariant& variant, int& number);
// The items of an array, with an empty handle for each that is no object; none for anything else.
std::vector<QORBaseUnknown_var> ConvertSafeArrayVariant(const QORScriptVariant& array);
