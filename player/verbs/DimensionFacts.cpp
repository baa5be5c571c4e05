// What scenarios can expect of dimensions, beyond their drawings.

#include "annotation/DimensionLimits.h"
#include "annotation/DimensionStore.h"
#include "annotation/ToleranceStore.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionInterruptions.h"
#include "player/core/Facts.h"
#include "player/parts/Sizes.h"

namespace player {
namespace {

using namespace host;

// Values are millimetres and degrees.
void DescribeDimension(Feature& annotation, Facts& facts) {
  // Indexed by the number of the measure, so the words must stay in the order of the Measure
  // enumeration, and a new measure needs its word here.
  constexpr const char* Measures[] = {"distance", "length", "angle", "radius", "diameter", "chamfer"};
  const Feature* drawing = DimensionDrawingBehind(&annotation);
  if (!drawing) return;
  const Measure measure = MeasureOf(*drawing);
  facts.Add("measures", Measures[static_cast<int>(measure)]);
  // Only angles are converted: a measured value of pi/2 gives 90, while lengths are multiplied by
  // 1.
  facts.Add("value", MeasuredValueOf(*drawing) * (measure == Measure::Angle ? QORRadianToDegree : 1));
  const auto line = DimensionLineOf(*drawing);
  // Just the two ends of the line are told; points between them are dropped.
  facts.AddDetail("dimension line", std::vector{line.front(), line.back()});
  facts.AddDetail("cumulated", drawing->Get(dim::Cumulated));
  if (const Feature* end = drawing->Get(dim::Ends[0]))
    facts.AddDetail("resolved in work object", end->Get(dimend::ResolvedInWorkObject));
  facts.AddDetail("readable", DepthForDimension(*drawing).has_value());
  facts.AddUnlessEmpty("interruptions", InterruptionsOf(*drawing));
}

// "Bore diameter"
void DescribeDrivingParameters(Feature& dimension, Facts& facts) {
  // Tested on the dimension's type and not on its drawing, so this fact doesn't depend on there
  // being a drawing.
  if (!dimension.Is(zeq::AnyDimensionType)) return;
  std::vector<std::string> names;
  for (const Feature* parameter : zeq::DrivingParametersOf(dimension))
    names.push_back(Concat(NameOf(parameter->Father()), " ", SpokenName(*parameter)));
  facts.AddUnlessEmpty("driven by", names);
}

// What the text of a semantic dimension doesn't tell.
void DescribeLimits(Feature& dimension, Facts& facts) {
  constexpr const char* Ends[] = {"none", "first", "second"};
  const Feature* drawing = DimensionDrawingBehind(&dimension);
  if (!drawing || !dimension.Is(zeq::DimensionType)) return;
  facts.AddDetail("envelope", dimension.Get(zeq::EnvelopeCondition));
  // OriginEnd is used directly as index, so it has to be 0, 1 or 2, for "none", "first" and
  // "second".
  facts.AddDetail("origin", Ends[drawing->Get(dim::OriginEnd)]);
  // Asked of chamfers alone; other measures get no such fact.
  if (MeasureOf(*drawing) == Measure::Chamfer)
    facts.AddDetail("symbols", drawing->Get(dim::ChamferRep) == QORDrwChfTwoRepresentations ? 2 : 1);
}

// Each of the three steps has its own test and returns by itself, so an annotation that fails one
// can still get the facts of the others.
void DescribeAnyDimension(Feature& annotation, Facts& facts) {
  DescribeDimension(annotation, facts);
  DescribeDrivingParameters(annotation, facts);
  DescribeLimits(annotation, facts);
  // The block is checked before its attribute is read, because not every annotation that comes
  // here has it.
  if (annotation.HasBlock(zeq::BasicDimensionsBlock))
    facts.AddUnlessEmpty("basic dimensions", annotation.Get(zeq::BasicDimensions));
}

const Describer dimensionFacts{30, DescribeAnyDimension};

}  // namespace
}  // namespace player
