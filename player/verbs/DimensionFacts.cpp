#include "annotation/ToleranceStore.h"
#include "drafting/DimensionDrawingStore.h"
#include "player/core/Facts.h"

namespace player {
namespace {

using namespace host;

// Values are millimetres and degrees.
void DescribeDimension(Feature& annotation, Facts& facts) {
  constexpr const char* Measures[] = {"distance", "length", "angle", "radius", "diameter", "chamfer"};
  const Feature* drawing = DimensionDrawingBehind(&annotation);
  if (!drawing) return;
  const Measure measure = MeasureOf(*drawing);
  facts.Add("measures", Measures[static_cast<int>(measure)]);
  facts.Add("value", MeasuredValueOf(*drawing) * (measure == Measure::Angle ? QORRadianToDegree : 1));
  const auto line = DimensionLineOf(*drawing);
  facts.AddDetail("dimension line", std::vector{line.front(), line.back()});
  facts.AddDetail("cumulated", drawing->Get(dim::Cumulated));
  if (const Feature* end = drawing->Get(dim::Ends[0]))
    facts.AddDetail("resolved in work object", end->Get(dimend::ResolvedInWorkObject));
  facts.AddDetail("readable", DepthForDimension(*drawing).has_value());
}

const Describer dimensionFacts{30, DescribeDimension};
const Describer basicDimensionFacts{31, [](Feature& annotation, Facts& facts) {
                                      if (annotation.HasBlock(zeq::BasicDimensionsBlock))
                                        facts.Add("basic dimensions", annotation.Get(zeq::BasicDimensions));
                                    }};

}  // namespace
}  // namespace player
