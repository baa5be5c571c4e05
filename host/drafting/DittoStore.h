#pragma once

// Details and dittos as they lie in the store.

#include "model/Feature.h"

namespace host {

extern const LateType DetailType;
// What a detail draws. A ditto has its own copy, so that it doesn't need the catalogue to be open.
inline constexpr Attribute<QORUnicodeString> DetailFigure{"Figure"};

extern const LateType DittoType;
inline constexpr LinkKey DetailOfDitto{"Detail"};
inline constexpr Attribute<double> DittoScale{"Scale", 1};
inline constexpr Attribute<double> DittoAngle{"Angle"};  // radians

// A sketch that holds dittos.
extern const LateType DittoSketchType;
inline constexpr ChildrenKey DittosOfSketch{"Dittos"};

// Of a text drawing: it draws this in place of its characters.
inline constexpr LinkKey ShownDitto{"ShownDitto"};

}  // namespace host
