#pragma once

#include <cstdint>

// Result code of an interface operation: negative is a failure.
using HRESULT = std::int32_t;

inline constexpr HRESULT S_OK = 0;
inline constexpr HRESULT S_FALSE = 1;
inline constexpr HRESULT E_NOTIMPL = static_cast<HRESULT>(0x80004001);
inline constexpr HRESULT E_FAIL = static_cast<HRESULT>(0x80004005);
inline constexpr HRESULT E_UNEXPECTED = static_cast<HRESULT>(0x8000FFFF);
inline constexpr HRESULT E_INVALIDARG = static_cast<HRESULT>(0x80070057);

constexpr bool SUCCEEDED(HRESULT result) { return result >= 0; }
constexpr bool FAILED(HRESULT result) { return result < 0; }
constexpr HRESULT OkIf(bool done) { return done ? S_OK : E_FAIL; }

// Writes a plain value to an out-argument.
template <class Out, class Value>
HRESULT GiveValue(Out* out, const Value& value) {
  if (!out) return E_FAIL;
  *out = value;
  return S_OK;
}
