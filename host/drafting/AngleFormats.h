#pragma once

#include <string_view>

// The numerical displays of the drafting standard that are meant for angles.
struct QORAngleFormat {
  std::string_view name;
  const char* unit;
  int fields;  // degrees, minutes, seconds; the display index of a value leaves the last ones out
};

// A value that names none of them is shown in degrees.
inline constexpr QORAngleFormat QORAngleFormats[] = {
    {"ANGLEDEC", "DEGREE", 1}, {"NUM.ADMS", "DEGREE", 3}, {"ANGLERAD", "RADIAN", 1}, {"ANGLEGRD", "GRADE", 1}};
