/*
 * Finds places for pasted annotations in three passes. The first ties each copy to the click or to
 * the manner of its source and groups the copies by the support of their sources. The second
 * arranges each group of more than one, and the third gives the drawings their places, masters
 * first. Whether there are clicks decides much of the way, and no destinations means no clicks.
 */
#include "workbench/Spreading.h"

#include <algorithm>
#include <map>
#include <ranges>

#include "annotation/AnnotationStore.h"
#include "annotation/CountedFeatures.h"
#include "annotation/Guide.h"
#include "annotation/Hold.h"
#include "annotation/LikeSource.h"
#include "annotation/Relinking.h"
#include "drafting/FindPlace.h"
#include "model/Copies.h"
#include "model/Document.h"
#include "model/Path.h"
#include "services/CreationBase.h"
#include "services/PlaceOnSize.h"

namespace host {
namespace {

std::vector<QORMathPoint> ClicksFor(const PasteTarget& target) {
  if (!target.destinations) return {};
  return QORZEQCmdCreationBase::ClicksFor(&target.document, {target.destinations->begin(), target.destinations->end()});
}

}  // namespace

void Spread(const Features& sources, const QORBaseUnknown_Associations& map, const PasteTarget& target) {
  const std::vector<QORMathPoint> clicks = ClicksFor(target);
  const bool isClicked = !clicks.empty();
  std::map<unsigned, std::vector<zeq::Pasted>> groups;  // by the numbers of their supports
  Features copies;
  for (Feature* source : sources) {
    // Sources that are no annotations, or that the map has no copy for, drop out here.
    Feature* copy = source->Is(zeq::AnnotationType) ? CopyOf(map, *source) : nullptr;
    if (!copy) continue;
    copies.push_back(copy);
    if (isClicked) zeq::StayWhereClicked(*copy);
    // StandLikeSource acts on the copy, and is called just for a paste to the origin without a
    // click. Where it succeeds the copy needs no group, but it still takes part in the last pass.
    const bool isBack = target.isOrigin && !isClicked && zeq::StandLikeSource(*copy, *source);
    const Feature* support = zeq::MainSupportOf(*source);
    if (isBack || !zeq::HoldsOnGeometry(*copy) || !zeq::HoldsOnGeometry(*source)) continue;
    if (clicks.size() > 1)
      zeq::RemoveArrowsToEachFeature(*copy->Get(zeq::Drawing));  // they come back where the user has clicked
    else
      zeq::PointLikeSource(*copy, *source);
    // Sources without a main support share the group 0.
    groups[support ? support->Number() : 0].push_back({copy, source});
  }
  for (const std::vector<zeq::Pasted>& group : groups | std::views::values)
    if (group.size() > 1) zeq::ShowLikeSources(group, isClicked);
  // Masters find their places first, and take along what hangs on them.
  std::ranges::reverse(copies);
  // The sort is stable, so equals stay in reversed order: A, B, C with 0, 1, 0 masters above them
  // are handled as C, A, B.
  std::ranges::stable_sort(copies, {}, &zeq::MastersAbove);
  for (Feature* copy : copies) {
    Feature *source = Feature::Of(map.WasAssociatedTo(copy)), *drawing = copy->Get(zeq::Drawing);
    // The general search for a place is the fallback, for a copy that couldn't be put in line with
    // a size.
    if (drawing && !PutInLineWithSize(*copy, NarrowingLike(*source))) FindPlace(*drawing);
    zeq::PointAtEachFeature(*copy, clicks);
  }
}

}  // namespace host
