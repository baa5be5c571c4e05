#pragma once

#include <string_view>

#include "math/Math.h"

// The numerical displays of the drafting standard that are meant for angles.
struct QORAngleFormat {
  std::string_view name;
  const char* unit;
  const char* symbol;
  double perRadian;
  int fields;  // degrees, minutes, seconds; the display index of a value leaves the last ones out
};

// A value that names none of them is shown in degrees.
inline constexpr QORAngleFormat QORAngleFormats[] = {{"ANGLEDEC", "DEGREE", "°", QORRadianToDegree, 1},
                                                     {"NUM.ADMS", "DEGREE", "°", QORRadianToDegree, 3},
                                                     {"ANGLERAD", "RADIAN", "rad", 1, 1},
                                                     {"ANGLEGRD", "GRADE", "gon", 200 / QORPI, 1}};
