// What scenarios can expect of tolerance frames and their zones.

#include "annotation/DimensionStore.h"
#include "annotation/SetStore.h"
#include "annotation/ToleranceStore.h"
#include "drafting/FrameStore.h"
#include "geometry/SketchStore.h"
#include "model/Document.h"
#include "player/core/Facts.h"
#include "player/verbs/SupportNames.h"
#include "visual/Pictures.h"
#include "visual/Viewer.h"

namespace player {
namespace {

using namespace host;
using namespace host::zeq;

// The zone's corners in space are the starts of its sides; of a single line, both ends.
void DescribeProjectedZone(const Feature& tolerance, Facts& facts) {
  // A tolerance without this dimension goes on with no sides, which leaves the corners empty and
  // the count of right angles at 0.
  const Feature* length = tolerance.Get(Dimension1);
  const Features sides = length ? length->Get(DimensionElements) : Features();
  Points corners;
  std::size_t rightAngles = 0;
  for (const Feature* side : sides) {
    // Round a closed outline each corner is the start of one side, so four sides give four corners
    // and none twice.
    corners.push_back(side->Get(element::Geometry).Origin());
    rightAngles += side->Items(sketch::RightAngles).size();
  }
  // The loop has found only the start of a lone line, so its list is replaced, not extended.
  if (sides.size() == 1) corners = sides.front()->Get(element::Geometry).Boundary();
  facts.AddUnlessEmpty("zone corners", corners);
  facts.AddDetail("zone right angles", rightAngles);
}

// The three parts ask different things of the feature. The reading belongs to whatever has a frame
// as its drawing, tolerance or not, and so comes before the return that keeps the zone facts to
// tolerances.
void DescribeTolerance(Feature& feature, Facts& facts) {
  if (const Feature* frame = Feature::Of(DrawingBehind(&feature), FrameDrawingType)) {
    std::vector<QORUnicodeString> lines;
    for (const FrameLine& line : LinesOfFrame(*frame)) lines.push_back(ReadingOf(line));
    facts.AddDetail("reading", lines);
  }
  // Counts in the whole document that holds the set, not among the set's own members.
  if (feature.Is(SetType))
    facts.AddDetail("sketch elements", std::ranges::distance(feature.Document()->FeaturesOfType(SketchElementType)));
  if (!feature.Is(ToleranceType)) return;
  // NamesOfGeometry takes a list, so a single link is wrapped in one; an unset link becomes an
  // empty list, not a list with a null in it.
  const auto addSupport = [&](const char* name, const LinkKey& key) {
    facts.AddUnlessEmpty(name, NamesOfGeometry(feature.Get(key) ? Features{feature.Get(key)} : Features()));
  };
  addSupport("direction", ZoneDirection);
  addSupport("projected from", ProjectedZoneReference);
  DescribeProjectedZone(feature, facts);
}

const Describer toleranceFacts{30, DescribeTolerance};

// The outlines of all pictures in the selected viewer run together into one list, in the order of
// the pictures. Without a viewer the fact is missing, not empty.
const SessionDescriber viewerFacts{[](Facts& facts) {
  const QORViewer* viewer = QORViewer::GetSelectedViewer();
  if (!viewer) return;
  Points shown;
  for (const QOR3DRep* picture : viewer->GetReps()) std::ranges::copy(picture->GetOutline(), std::back_inserter(shown));
  facts.AddDetail("shown points", shown);
}};

}  // namespace
}  // namespace player
