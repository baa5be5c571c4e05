#pragma once

#include "model/Feature.h"

namespace host {

// "QORDimensionSystem": dimensions that are stacked beside each other, the innermost first. They keep their order and
// distance wherever one of them goes, and are painted together.
extern const LateType DimensionSystemType;

// The smallest one is the innermost, and stays. Each leaves the system in which it was. All must fit onto one line.
void StackIntoSystem(Features dimensions);
// Null for what stands by itself.
Feature* SystemOf(const Feature& dimension);
// The dimensions of a system; anything else alone.
Features MembersOfSystem(Feature& object);
// Systems that have only one dimension left are no systems.
void RemoveIdleSystems(const QORDocument& document);

}  // namespace host
