#pragma once

// Dimensions that the host draws by itself: the displays of tolerances, datums and texts.

#include "drafting/DimensionDefinition.h"
#include "model/Feature.h"

namespace host::zeq {

// Of a dimension. A copy has it from the start, before its owner knows it.
inline constexpr Attribute<bool> MadeAsDisplay{"MadeAsDisplay"};

Features DisplaysOf(const Feature& owner);
Features OwnersOfDisplay(const Feature& dimension);

// The leader may be null. Null, and nothing changes, when there is nothing to show.
Feature* AddDimensionDisplay(Feature& owner, Feature& support, Feature* leader);
void RemoveDisplaysWithoutLeader(Feature& owner);

// Gives a bare dimension its drawing in that drafting view, on the one or two members of its support. False when they
// have no such size, or none that can be read there.
bool DrawDimension(Feature& dimension, Feature& draftingView, QORDrwDimType type, const QORDimDefinition& definition);

}  // namespace host::zeq
