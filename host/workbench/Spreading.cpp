#include "workbench/Spreading.h"

#include <algorithm>
#include <map>
#include <ranges>

#include "annotation/AnnotationStore.h"
#include "annotation/CountedFeatures.h"
#include "annotation/Hold.h"
#include "annotation/LikeSource.h"
#include "annotation/Relinking.h"
#include "annotation/RoomOnGeometry.h"
#include "drafting/Clearance.h"
#include "drafting/Covering.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionOrder.h"
#include "drafting/InTheWay.h"
#include "model/Copies.h"
#include "model/Path.h"
#include "services/CreationBase.h"
#include "services/PlaceOnSize.h"

namespace host {
namespace {

// On its own geometry again, where the user has left it: there it stays, even over an edge of the part.
bool IsBack(const Feature& dimension, const Feature& source) {
  const auto placesOn = [](const Feature& each) {
    std::vector<QORMathPoint> places;
    for (const QORMathPoint2D& place : DimensionLineOf(each)) places.push_back(PlaneOfDrawing(each).To3D(place));
    return places;
  };
  const auto isSame = [](const QORMathPoint& one, const QORMathPoint& other) {
    return QORIsNoLength(one.DistanceTo(other));
  };
  return std::ranges::equal(placesOn(dimension), placesOn(source), isSame);
}

// Copies may touch each other where their sources do.
bool IsAsClearAsSource(const Feature& copy, const QORBaseUnknown_Associations& map) {
  const auto sourceOf = [&](const Feature& drawing) {
    const Feature* source = Feature::Of(map.WasAssociatedTo(ShownBy(drawing)));
    return source ? source->Get(zeq::Drawing) : nullptr;
  };
  if (!copy.Get(zeq::Drawing)) return true;
  Feature& drawing = *copy.Get(zeq::Drawing);
  const Cover own(drawing);
  const auto neighbours = CoversNear(drawing, own);
  const auto isAsClear = [&](const Cover* other) {
    const Contact contact = ContactOf(own, *other);
    if (contact == Contact::None) return true;
    const Feature *source = sourceOf(drawing), *otherSource = sourceOf(*other->drawing);
    return source && otherSource && contact <= ContactOf(Cover(*source), Cover(*otherSource));
  };
  return neighbours && std::ranges::all_of(*neighbours, isAsClear) &&
         !DisturbanceOf({&drawing}, PartInView(drawing)).isOnEdge;
}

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
    Feature* copy = source->Is(zeq::AnnotationType) ? CopyOf(map, *source) : nullptr;
    if (!copy) continue;
    copies.push_back(copy);
    if (isClicked) zeq::StayWhereClicked(*copy);
    const bool isBack = target.isOrigin && !isClicked && zeq::StandLikeSource(*copy, *source);
    const Feature* support = zeq::MainSupportOf(*source);
    if (isBack || !zeq::HoldsOnGeometry(*copy) || !zeq::HoldsOnGeometry(*source)) continue;
    if (clicks.size() > 1)
      zeq::RemoveArrowsToEachFeature(*copy->Get(zeq::Drawing));  // they come back where he has clicked
    else
      zeq::PointLikeSource(*copy, *source);
    groups[support ? support->Number() : 0].push_back({copy, source});
  }
  Features marks;  // they belong where the picture shows them
  for (const std::vector<zeq::Pasted>& group : groups | std::views::values) {
    if (group.size() > 1) zeq::ShowLikeSources(group, isClicked);
    for (const zeq::Pasted& each : group) {
      Feature& drawing = *each.copy->Get(zeq::Drawing);
      if (group.size() > 1 && DrawingKind::Of(drawing).marksPlace) marks.push_back(each.copy);
    }
  }
  // What hangs on another one goes along with that first.
  std::ranges::reverse(copies);
  std::ranges::stable_sort(copies, {}, &zeq::MastersAbove);
  for (Feature* copy : copies) {
    Feature* source = Feature::Of(map.WasAssociatedTo(copy));
    if (Feature* dimension = DimensionDrawingBehind(copy)) {
      BringInLineWith(*copy, Narrowing::Refused);
      const bool isBack = IsBack(*dimension, *DimensionDrawingBehind(source));
      if (!IsClear(*dimension, isBack ? PartInView() : PartInView(*dimension))) PlaceInOrder(*dimension);
      zeq::ClearLines(*dimension);
    } else if (!PutInLineWithSize(*copy, NarrowingLike(*source)) && !IsAsClearAsSource(*copy, map)) {
      // The others come after the first one, on its side.
      if (Feature* drawing = copy->Get(zeq::Drawing)) zeq::RemoveArrowsToEachFeature(*drawing);
      if (!isClicked && std::ranges::count(marks, copy) == 0) zeq::FindRoomOnGeometry(*copy);
      zeq::StepAside(*copy);
    }
    zeq::PointAtEachFeature(*copy, clicks);
  }
}

}  // namespace host
