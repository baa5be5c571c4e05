#pragma once

#include <string_view>

struct QORLengthUnit {
  std::string_view name;
  int code;  // as dialog controls know it
  double metres;
};

inline constexpr QORLengthUnit QORLengthUnits[] = {
    {"METER", 43, 1},        {"MM", 44, 0.001},       {"CM", 45, 0.01},
    {"KM", 46, 1000},        {"INCH", 47, 0.0254},    {"FOOT", 48, 0.3048},
    {"F_I_F64", 49, 0.3048}, {"F_I_F16", 50, 0.3048}, {"F_I_DEC", 51, 0.3048},
};

// 1 for a code that is no length unit.
constexpr double MetresPerUnit(int code) {
  for (const QORLengthUnit& unit : QORLengthUnits)
    if (unit.code == code) return unit.metres;
  return 1;
}
