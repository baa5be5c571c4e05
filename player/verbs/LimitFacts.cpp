/*
 * Adds details to semantic dimensions that have a drawing: the envelope condition, the end that is
 * the origin and, for a chamfer, whether it has one or two symbols.
 */
#include "annotation/DimensionLimits.h"
#include "drafting/DimensionDrawingStore.h"
#include "player/core/Facts.h"

namespace player {
namespace {

using namespace host;

// What the text of a semantic dimension doesn't tell.
void DescribeLimits(Feature& dimension, Facts& facts) {
  constexpr const char* Ends[] = {"none", "first", "second"};
  const Feature* drawing = DimensionDrawingBehind(&dimension);
  if (!drawing || !dimension.Is(zeq::DimensionType)) return;
  facts.AddDetail("envelope", dimension.Get(zeq::EnvelopeCondition));
  // OriginEnd is used as an index, so it has to be 0, 1 or 2.
  facts.AddDetail("origin", Ends[drawing->Get(dim::OriginEnd)]);
  if (MeasureOf(*drawing) == Measure::Chamfer)
    facts.AddDetail("symbols", drawing->Get(dim::ChamferRep) == QORDrwChfTwoRepresentations ? 2 : 1);
}

const Describer limitFacts{32, DescribeLimits};

}  // namespace
}  // namespace player
