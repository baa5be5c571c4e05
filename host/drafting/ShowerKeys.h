#pragma once

// What a drawing reads and writes on the annotation or capture that shows it, whose late type declares these.

#include "model/Attributes.h"

namespace host::shower {

inline constexpr Attribute<double> Depth{"Depth"};
inline constexpr Attribute<bool> Hidden{"Hidden"};
inline constexpr Attribute<int> Status{"Status"};
inline constexpr int LinkMoved = 6;
// What the annotation is about: its TTRS, the main one first.
inline constexpr ListKey Supports{"TTRSList"};

}  // namespace host::shower
