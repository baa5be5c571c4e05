#pragma once

#include "model/Feature.h"

namespace host {

// As the user knows an element or a connector: behind all instances that show it, "Gearbox.1/Plate.2/Block/top".
QORUnicodeString GeometryName(const Feature& geometry);
QORUnicodeString GeometryName(const Feature& element, const Feature* instance);

}  // namespace host
