// What scenarios can expect of datums, restricted areas and default annotations, beyond labels and supports.

#include "annotation/Datums.h"
#include "annotation/DefaultSearch.h"
#include "player/core/Facts.h"
#include "player/verbs/SupportNames.h"

namespace player {
namespace {

using namespace host;
using namespace host::zeq;

// Annotations without the search interface get just the detail "no" and nothing about found faces.
// For the others the Automatic attribute chooses between "automatic" and "manual".
void DescribeSearch(Feature& annotation, Facts& facts) {
  const QORIZEQDefaultAnnotationSearch_var search = &annotation;
  if (!search) return facts.AddDetail("default", "no");
  facts.Add("default", annotation.Get(Automatic) ? "automatic" : "manual");
  facts.AddDetail("finds", FeaturesOf(Ask(search, &QORIZEQDefaultAnnotationSearch::GetFoundFaces)));
}

void DescribeDatum(Feature& feature, Facts& facts) {
  if (!feature.Is(AnnotationType)) return;
  DescribeSearch(feature, facts);
  // The type is tested first, so a direction is asked of datums alone. A datum without one gets
  // the detail "none", while other annotations get no direction at all.
  if (Feature* direction = feature.Is(DatumType) ? DirectionOfDatum(feature) : nullptr)
    facts.Add("direction", NamesOfGeometry({direction}));
  else if (feature.Is(DatumType))
    facts.AddDetail("direction", "none");
  // Needs exactly two supports, and their order matters: the second is the face that is
  // restricted, the first the area it is restricted to.
  if (const Features areas = feature.Get(Supports); feature.Is(RestrictedAreaType) && areas.size() == 2) {
    facts.Add("restricts", NamesOfGeometry({areas[1]}));
    facts.Add("to", NamesOfGeometry({areas[0]}));
  }
}

const Describer datumFacts{12, DescribeDatum};

}  // namespace
}  // namespace player
