/*
 * Tells which parameters drive a dimension of any type, naming each by its father and its spoken
 * name, and adds no fact when there are none.
 */
#include "annotation/DimensionStore.h"
#include "player/core/Facts.h"
#include "player/parts/Sizes.h"

namespace player {
namespace {

using namespace host;

// "Bore diameter"
void DescribeDrivingParameters(Feature& dimension, Facts& facts) {
  if (!dimension.Is(zeq::AnyDimensionType)) return;
  std::vector<std::string> names;
  for (const Feature* parameter : dimension.Items(zeq::DrivingParameters))
    names.push_back(Concat(NameOf(parameter->Father()), " ", SpokenName(*parameter)));
  facts.AddUnlessEmpty("driven by", names);
}

const Describer drivingFacts{31, DescribeDrivingParameters};

}  // namespace
}  // namespace player
