#pragma once

// Details and dittos as they lie in the store.

#include "model/Feature.h"

namespace host {

extern const LateType DetailType;
inline constexpr Attribute<QORUnicodeString> DetailFigure{"Figure"};

extern const LateType DittoType;
// A copy of its own, so that it doesn't need the detail's document.
inline constexpr PartKey DetailOfDitto{"Detail"};
inline constexpr Attribute<double> DittoScale{"Scale", 1};
inline constexpr Attribute<double> DittoAngle{"Angle"};  // radians

// What a detail or a ditto draws; empty for anything else.
QORUnicodeString FigureOfDetail(const Feature& feature);

// A sketch that holds dittos.
extern const LateType DittoSketchType;
inline constexpr ChildrenKey DittosOfSketch{"Dittos"};

// Of a text drawing: it draws this in place of its characters.
inline constexpr LinkKey ShownDitto{"ShownDitto"};

}  // namespace host
