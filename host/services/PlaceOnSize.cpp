#include "services/PlaceOnSize.h"

#include <algorithm>

#include "annotation/Datums.h"
#include "annotation/DimensionStore.h"
#include "annotation/Dimensions.h"
#include "annotation/Relinking.h"
#include "annotation/Tolerances.h"
#include "constructed/OneFeature.h"
#include "drafting/Clearance.h"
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
  if (Is<QORIZEQDimVisu>(&annotation)) return false;
  const Feature* drawing =
      annotation.Is(zeq::DimensionType) ? Feature::Of(annotation.Get(zeq::Drawing), DimensionDrawingType) : nullptr;
  const Measure measure = drawing ? MeasureOf(*drawing) : Measure::Angle;
  return (measure == Measure::Diameter || measure == Measure::Distance) && WayOfExtension(*drawing);
}

// Those of the annotation's feature that its view shows, the oldest first.
Features SizesBeside(const Feature& annotation) {
  Feature* support = IntactTTRS(zeq::MainSupportOf(annotation));
  const Feature* own = annotation.Get(zeq::Drawing);
  if (!support || !own) return {};
  const auto isBeside = [&](Feature& other) {
    const Feature* drawing = other.Is(zeq::AnnotationType) ? other.Get(zeq::Drawing) : nullptr;
    return drawing && drawing->Father() == own->Father() && !other.Get(zeq::Hidden) && IsSize(other) &&
           AreOneFeature(support, zeq::MainSupportOf(other));
  };
  Features found;
  for (const Feature* name : NamesOfSurfacesOf(*support))
    for (const Feature* holder : TTRSHolding(*name))
      for (const Feature::Pointer& pointer : holder->Pointers(zeq::Supports.name))
        if (!std::ranges::count(found, pointer.from) && isBeside(*pointer.from)) found.push_back(pointer.from);
  std::ranges::sort(found, {}, &Feature::Number);
  return found;
}

}  // namespace

bool PutInLineWithSize(Feature& annotation) {
  Feature* drawing = annotation.Get(zeq::Drawing);
  if (!drawing || LinkToMaster(*drawing) || !MeansMiddle(annotation)) return false;
  const Features sizes = SizesBeside(annotation);
  if (sizes.empty()) return false;
  Feature& size = *sizes.front();
  const PlaceOnAnnotation place = PlaceOnDimension(size, false, true, std::nullopt, drawing);
  if (!MakeLink(*drawing, PositionLinkType, size, place.anchor)) return false;
  SetDepthWithSlaves(annotation, size.Get(zeq::Depth));
  StandAt(*drawing, place.position, place.direction);
  HoldBesideMaster(*drawing);
  for (Feature* leader : drawing->Get(LeadersOf)) MakeLink(*leader, PositionLinkType, size, QORAnchorDimensionLineEnd);
  zeq::StepAside(annotation);
  return true;
}

}  // namespace host
