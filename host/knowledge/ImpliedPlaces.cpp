#include <algorithm>
#include <map>

#include "annotation/ToleranceStore.h"
#include "annotation/Tolerances.h"
#include "knowledge/BasicDimensionMaker.h"
#include "model/Journal.h"

namespace host {
namespace {

// Those that have been written, or have got other datums.
std::map<unsigned, Feature*> TolerancesChanged() {
  std::map<unsigned, Feature*> tolerances;
  const auto add = [&](Feature* each) {
    if (each->Is(zeq::ToleranceType) && zeq::TakesBasicDimensions(*each)) tolerances.emplace(each->Number(), each);
  };
  for (const Journal::Entry& entry : TheJournal().InNoStep()) {
    add(entry.feature);
    if (entry.feature->Is(zeq::ReferenceFrameType) && entry.key == &zeq::Supports)
      std::ranges::for_each(entry.feature->PointedAtBy(zeq::ReferenceFrame), add);
  }
  return tolerances;
}

// As if the user had asked for exact dimensions: the report then misses those that a later change makes necessary.
void NoteImpliedPlaces() {
  for (const auto& [number, tolerance] : TolerancesChanged())
    if (!tolerance->HasBlock(zeq::BasicDimensionsBlock) && HasImpliedPlace(*tolerance))
      tolerance->AddBlock(zeq::BasicDimensionsBlock);
}

const Journal::BeforeEachStep lookForImplied{&NoteImpliedPlaces};

}  // namespace
}  // namespace host
