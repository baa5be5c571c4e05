// What scenarios can expect of deviations, distances between points, and the laws of their documents.

#include "annotation/DeviationStore.h"
#include "annotation/Deviations.h"
#include "geometry/ProductStore.h"
#include "model/Document.h"
#include "parameters/LawStore.h"
#include "parameters/StatisticalLaws.h"
#include "player/core/Facts.h"
#include "player/core/Words.h"

namespace player {
namespace {

using namespace host;
using namespace host::zeq;

// Without a law the fact "law" is still added, with an empty name, and the function stops before
// it reads parameters or files.
void DescribeLaw(Feature* feature, Facts& facts) {
  facts.Add("law", feature ? feature->Get(OwnName).Utf8() : "");
  if (!feature) return;
  facts.Add("parameters", feature->Get(law::Numbers));
  facts.AddUnlessEmpty("file", feature->Get(law::TextValues));
}

// A place whose point can't be found stays in the list as "lost", so three places with one missing
// still give three entries, in their order.
void DescribePoints(const Feature& annotation, Facts& facts) {
  std::vector<std::string> names;
  for (const Feature* place : annotation.Items(statistical::Places))
    names.push_back(PointAt(*place) ? AsWord(NameOf(place->Get(statistical::Point))) : "lost");
  facts.Add("points", names);
}

// Any value besides Local and Global reads as "none".
const char* NameOfScope(int scope) {
  return scope == QORIZEQDeviationType::Local ? "local" : scope == QORIZEQDeviationType::Global ? "global" : "none";
}

// The facts branch by type. Point distances have no "type"; whatever isn't a correlated deviation
// ends with its single "direction"; only correlated deviations go on to the lists of directions
// and values.
void DescribeDeviation(Feature& feature, Facts& facts) {
  if (!feature.Is(StatisticalType)) return;
  facts.Add("reference frame", feature.Get(statistical::PositioningSystem));
  DescribePoints(feature, facts);
  DescribeLaw(feature.Get(statistical::Law), facts);
  if (!feature.Is(PointDistanceType)) facts.Add("type", NameOfScope(feature.Get(statistical::Scope)));
  if (!feature.Is(CorrelatedDeviationType)) return facts.Add("direction", feature.Get(statistical::Direction));
  facts.Add("directions", feature.Get(statistical::Directions));
  facts.Add("values", feature.Get(statistical::Values));
}

// Sums over all journaled documents, not just the one in work: documents with 2 and 3 laws give 5.
void CountLaws(Facts& facts) {
  std::size_t laws = 0;
  for (const QORDocument* document : QORDocument::AllJournaled()) laws += document->FeaturesOfType(StatLawType).size();
  facts.AddDetail("laws", laws);
}

const Describer deviationFacts{12, DescribeDeviation};
const SessionDescriber lawCount{CountLaws};

}  // namespace
}  // namespace player
