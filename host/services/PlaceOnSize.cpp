#include "services/PlaceOnSize.h"

#include <algorithm>

#include "annotation/Datums.h"
#include "annotation/DimensionLimits.h"
#include "annotation/DimensionStore.h"
#include "annotation/Dimensions.h"
#include "annotation/Relinking.h"
#include "annotation/Tolerances.h"
#include "constructed/OneFeature.h"
#include "drafting/Clearance.h"
#include "drafting/Crowding.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLineUp.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "services/PlaceOnAnnotation.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

bool MeansMiddle(Feature& annotation) {
  if (annotation.Is(zeq::DatumType)) return zeq::IsDatumOfSize(&annotation);
  if (!annotation.Is(zeq::ToleranceType)) return false;
  const int symbol = zeq::CharacteristicOf(annotation).symbol;
  return symbol == QORSymbolConcentricity || symbol == QORSymbolSymmetry ||
         zeq::Admits(annotation, &zeq::Characteristic::materialCondition);
}

// What a datum or tolerance displays beside its own leader goes along with that.
bool IsSize(Feature& annotation) {
  if (Is<QORIZEQDimVisu>(&annotation) || !annotation.Is(zeq::DimensionType)) return false;
  const Feature* drawing = Feature::Of(annotation.Get(zeq::Drawing), DimensionDrawingType);
  return drawing && zeq::IsOnFeatureOfSize(annotation) && WayOfExtension(*drawing);
}

// What else is about the annotation's feature in its view, the oldest first.
Features OthersOnFeature(const Feature& annotation) {
  Feature* support = IntactTTRS(zeq::MainSupportOf(annotation));
  const Feature* own = annotation.Get(zeq::Drawing);
  if (!support || !own) return {};
  const auto isAmongThem = [&](const Feature& other) {
    const Feature* drawing = &other != &annotation && other.Is(zeq::AnnotationType) ? other.Get(zeq::Drawing) : nullptr;
    return drawing && drawing->Father() == own->Father() && AreOneFeature(support, zeq::MainSupportOf(other));
  };
  Features found;
  for (const Feature* name : NamesOfSurfacesOf(*support))
    for (const Feature* holder : TTRSHolding(*name))
      for (const Feature::Pointer& pointer : holder->Pointers(zeq::Supports.name))
        if (!std::ranges::count(found, pointer.from) && isAmongThem(*pointer.from)) found.push_back(pointer.from);
  std::ranges::sort(found, {}, &Feature::Number);
  return found;
}

// The first one in its view. Null for what isn't about the middle of its feature, or hangs on an annotation already.
Feature* SizeToJoin(Feature& annotation) {
  const Feature* drawing = annotation.Get(zeq::Drawing);
  if (!drawing || LinkToMaster(*drawing) || !MeansMiddle(annotation)) return nullptr;
  const Features others = OthersOnFeature(annotation);
  const auto size =
      std::ranges::find_if(others, [](Feature* other) { return !other->Get(zeq::Hidden) && IsSize(*other); });
  return size == others.end() ? nullptr : *size;
}

void PointAtLineOf(Feature& size, const Feature& drawing) {
  for (Feature* leader : drawing.Get(LeadersOf)) MakeLink(*leader, PositionLinkType, size, QORAnchorDimensionLineEnd);
}

}  // namespace

bool PutInLineWithSize(Feature& annotation) {
  Feature* size = SizeToJoin(annotation);
  if (!size) return false;
  Feature& drawing = *annotation.Get(zeq::Drawing);
  const PlaceOnAnnotation place = PlaceOnDimension(*size, false, true, std::nullopt, &drawing);
  if (!MakeLink(drawing, PositionLinkType, *size, place.anchor)) return false;
  SetDepthWithSlaves(annotation, size->Get(zeq::Depth));
  StandAt(drawing, place.position, place.direction);
  HoldBesideMaster(drawing);
  PointAtLineOf(*size, drawing);
  zeq::StepAside(annotation);
  return true;
}

Features WaitingForSize(Feature& dimension) {
  Features waiting = IsSize(dimension) ? OthersOnFeature(dimension) : Features();
  std::erase_if(waiting, [&](Feature* each) { return SizeToJoin(*each) != &dimension; });
  return waiting;
}

void BringInLineWith(Feature& dimension) {
  for (Feature* each : WaitingForSize(dimension))
    if (const Feature& drawing = *each->Get(zeq::Drawing); IsPutByHand(drawing))
      PointAtLineOf(dimension, drawing);
    else
      PutInLineWithSize(*each);
}

}  // namespace host
