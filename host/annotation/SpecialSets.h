#pragma once

// Sets that can be neither imported nor described as a schema.

#include "geometry/Geometry.h"

// What an analysis has left behind. Late type "QORZEQResultSet".
QOR_MARKER(QORIXOVResultSet)
// Loaded for viewing only, without its annotations' meaning. Late type "QORZEQLightSet".
QOR_MARKER(QORIZEQLightSet)
// Of the earlier generation: it has to be migrated first. Late type "QORElement".
QOR_MARKER(QORIConvertEntity)

namespace host {
class LateType;

namespace zeq {
extern const LateType ResultSetType;
extern const LateType LightSetType;
}  // namespace zeq
}  // namespace host
