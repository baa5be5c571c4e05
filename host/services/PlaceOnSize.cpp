#include "services/PlaceOnSize.h"

#include <algorithm>
#include <functional>

#include "annotation/AlongZone.h"
#include "annotation/CountedFeatures.h"
#include "annotation/Datums.h"
#include "annotation/DimensionLimits.h"
#include "annotation/DimensionStore.h"
#include "annotation/Dimensions.h"
#include "annotation/RoomOnGeometry.h"
#include "annotation/Tolerance.h"
#include "annotation/Tolerances.h"
#include "constructed/OneFeature.h"
#include "drafting/Clearance.h"
#include "drafting/Crowding.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLineUp.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/Standoff.h"
#include "services/PlaceOnAnnotation.h"
#include "ttrs/DerivedTTRS.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

bool MeansMiddle(Feature& annotation) {
  const bool isDatum = annotation.Is(zeq::DatumType);
  if (!isDatum && !annotation.Is(zeq::ToleranceType)) return false;
  if (!isDatum && zeq::CharacteristicOf(annotation).middle == zeq::Where::Never) return false;
  Feature* support = IntactTTRS(zeq::WithoutDirection(zeq::MainSupportOf(annotation)));
  if (support && IsMiddle(*support)) return true;
  return isDatum ? zeq::IsDatumOfSize(&annotation) : zeq::Admits(annotation, &zeq::Characteristic::middle);
}

// What a datum or tolerance displays beside its own leader goes along with that.
bool IsSize(Feature& annotation) {
  if (Is<QORIZEQDimVisu>(&annotation) || !annotation.Is(zeq::DimensionType)) return false;
  const Feature* drawing = Feature::Of(annotation.Get(zeq::Drawing), DimensionDrawingType);
  return drawing && zeq::IsOnFeatureOfSize(annotation) && WayOfExtension(*drawing);
}

bool IsShownSize(Feature* annotation) { return !annotation->Get(zeq::Hidden) && IsSize(*annotation); }

// What else of that type and of its set is about the annotation's feature, the oldest first.
Features OthersOnFeature(const Feature& annotation, const LateType& type) {
  Feature* support = IntactTTRS(zeq::WithoutDirection(zeq::MainSupportOf(annotation)));
  if (!support) return {};
  Features found;
  const auto collect = [&](Feature& other, const Feature* holder) {
    if (&other == &annotation || !other.Is(type) || zeq::MainSupportOf(other) != holder) return;
    if (other.Father() == annotation.Father() && other.Get(zeq::Drawing)) found.push_back(&other);
  };
  for (Feature* holder : HoldersOfSurfacesOf(*support))
    if (ShareSize(support, zeq::WithoutDirection(holder)))
      for (const Feature::Pointer& pointer : holder->Pointers(zeq::Supports.name)) collect(*pointer.from, holder);
  std::ranges::sort(found, {}, &Feature::Number);
  found.erase(std::ranges::unique(found).begin(), found.end());
  return found;
}

Features OthersInView(const Feature& annotation, const LateType& type) {
  const Feature* own = annotation.Get(zeq::Drawing);
  Features others = own ? OthersOnFeature(annotation, type) : Features();
  std::erase_if(others, [&](const Feature* other) { return other->Get(zeq::Drawing)->Father() != own->Father(); });
  return others;
}

// It is about the middle of its feature, and hangs on no annotation yet.
bool WaitsForSize(Feature* annotation) {
  const Feature* drawing = annotation->Get(zeq::Drawing);
  return drawing && !LinkToMaster(*drawing) && MeansMiddle(*annotation);
}

// It would hold no more than the width of the slot or pocket on which it stands.
bool Narrows(Feature& size, Feature& annotation) {
  return zeq::Admits(annotation, &zeq::Characteristic::materialCondition) &&
         !LiesWithin(zeq::MainSupportOf(annotation), zeq::MainSupportOf(size));
}

// Planes alone are its datums, and tell the place of the slot square to the size, but not in the direction of that.
bool IsPlacedOnlyPast(const Feature& size, const Feature& tolerance) {
  const QORMathPlane view = PlaneOfDrawing(*size.Get(zeq::Drawing));
  const QORMathVector2D line = *WayOfExtension(*size.Get(zeq::Drawing));
  const Feature* frame = tolerance.Get(zeq::ReferenceFrame);
  bool isPlaced = false;
  for (const Feature* datum : frame ? frame->Get(zeq::FrameDatums) : Features()) {
    Feature* surface = IntactTTRS(zeq::SurfaceOfDatum(*datum));
    for (const Shape& shape : surface ? ShapesOf(*surface) : std::vector<Shape>()) {
      const QORMathVector2D normal = view.To2D(shape.Direction());
      if (!shape.Is(Shape::Kind::Plane) || !QORIsNoLength(normal * line)) return false;
      isPlaced |= !QORIsNoLength(normal.Norm());
    }
  }
  return isPlaced;
}

bool SuitsSize(Feature& size, Feature& annotation, Narrowing narrowing) {
  return IsShownSize(&size) && zeq::RunsAlongZone(size, annotation) &&
         (!Narrows(size, annotation) || (narrowing == Narrowing::Allowed && !IsPlacedOnlyPast(size, annotation)));
}

// The first one in its view.
Feature* SizeToJoin(Feature& annotation, Narrowing narrowing = Narrowing::Allowed) {
  const Features others = WaitsForSize(&annotation) ? OthersInView(annotation, zeq::DimensionType) : Features();
  const auto size =
      std::ranges::find_if(others, [&](Feature* other) { return SuitsSize(*other, annotation, narrowing); });
  return size == others.end() ? nullptr : *size;
}

// Wherever its arrow ends, its frame says "Ø".
bool TellsAxis(const Feature& annotation) {
  return annotation.Is(zeq::ToleranceType) && zeq::ZoneKindOf(annotation) == QORZEQCylindricalZone;
}

// The drawing itself, or the one on which it hangs, if need be by another one.
const Feature* DimensionUnder(const Feature& drawing) {
  if (drawing.Is(DimensionDrawingType)) return &drawing;
  const Feature* link = LinkToMaster(drawing);
  return link ? DimensionUnder(*MasterBehind(*link)) : nullptr;
}

// One arrow is enough there: "2x" says how many features it is about.
void PointAtLineOf(Feature& size, Feature& drawing) {
  zeq::RemoveArrowsToEachFeature(drawing);
  for (Feature* leader : drawing.Get(LeadersOf)) MakeLink(*leader, PositionLinkType, size, QORAnchorDimensionLineEnd);
}

bool StandInLineWith(Feature& size, Feature& annotation) {
  Feature& drawing = *annotation.Get(zeq::Drawing);
  const PlaceOnAnnotation place = PlaceOnDimension(size, false, true, std::nullopt, &drawing);
  if (!MakeLink(drawing, PositionLinkType, size, place.anchor)) return false;
  SetDepthWithSlaves(annotation, size.Get(zeq::Depth));
  StandAt(drawing, place.position, place.direction);
  HoldBesideMaster(drawing);
  PointAtLineOf(size, drawing);
  zeq::StepAside(annotation);
  return true;
}

}  // namespace

bool IsWidthOf(Feature* size, Feature* holes) {
  const auto isWidth = [](Feature* width, const Feature* hole) { return AreOneFeature(width, WidthOfHole(*hole, 0)); };
  return IntactTTRS(size) && IntactTTRS(holes) &&
         std::ranges::equal(AlikeMembersOf(size), AlikeMembersOf(holes), isWidth);
}

bool ShareSize(Feature* a, Feature* b) { return AreOneFeature(a, b) || IsWidthOf(a, b) || IsWidthOf(b, a); }

bool MeansSurface(Feature& annotation) { return annotation.Is(zeq::ToleranceType) && !MeansMiddle(annotation); }

bool MayHangOn(const Feature& master, Feature& annotation) {
  const Feature* drawing = master.Get(zeq::Drawing);
  const Feature* dimension = drawing ? DimensionUnder(*drawing) : nullptr;
  const Feature* size = dimension ? ShownBy(*dimension) : nullptr;
  return !size || !zeq::IsOnFeatureOfSize(*size) || !MeansSurface(annotation);
}

Feature* WidthUnder(const Feature& tolerance) {
  const Feature* drawing = tolerance.Is(zeq::ToleranceType) ? tolerance.Get(zeq::Drawing) : nullptr;
  const Feature* dimension = drawing ? DimensionUnder(*drawing) : nullptr;
  Feature* size = dimension && MeasureOf(*dimension) == Measure::Distance ? ShownBy(*dimension) : nullptr;
  Feature* support = size && zeq::IsOnFeatureOfSize(*size) ? IntactTTRS(zeq::MainSupportOf(*size)) : nullptr;
  const bool isHeld = support && LiesWithin(TypicalMemberOf(support), zeq::MainSupportOf(tolerance)) &&
                      zeq::Admits(tolerance, &zeq::Characteristic::materialCondition);
  return isHeld ? size : nullptr;
}

Feature* GeometryHeldBy(const Feature& tolerance) {
  const Feature* width = WidthUnder(tolerance);
  return zeq::MainSupportOf(width ? *width : tolerance);
}

Narrowing NarrowingLike(const Feature& annotation) {
  return WidthUnder(annotation) ? Narrowing::Allowed : Narrowing::Refused;
}

DimensionFigure DemandOfMiddle(Feature& annotation) {
  Feature* support = IntactTTRS(zeq::WithoutDirection(zeq::MainSupportOf(annotation)));
  if (!support || !MeansMiddle(annotation)) return {};
  Feature *member = TypicalMemberOf(support), *width = WidthOfHole(*member, 0);
  Feature& sides = width ? *width : *member;
  return AreSidesOfWidth(sides) ? DimensionFigure{.inPlane = ShapesOf(sides).front().Direction()} : DimensionFigure();
}

Feature* SizeToReadWith(Feature& annotation) {
  const bool readsWithSize = MeansMiddle(annotation) && !TellsAxis(annotation);
  Features others = readsWithSize ? OthersOnFeature(annotation, zeq::DimensionType) : Features();
  const Feature* active = annotation.Father() ? annotation.Father()->Get(zeq::ActiveView) : nullptr;
  std::ranges::stable_partition(others, [&](const Feature* other) { return zeq::ViewOf(*other) == active; });
  const auto size =
      std::ranges::find_if(others, [&](Feature* other) { return SuitsSize(*other, annotation, Narrowing::Allowed); });
  return size == others.end() ? nullptr : *size;
}

bool PutInLineWithSize(Feature& annotation, Narrowing narrowing) {
  Feature* size = SizeToJoin(annotation, narrowing);
  return size && StandInLineWith(*size, annotation);
}

Features WaitingForSize(Feature& dimension) {
  Features waiting = IsShownSize(&dimension) ? OthersInView(dimension, zeq::AnnotationType) : Features();
  const auto goesFirst = [&](Feature* other) { return other->Number() < dimension.Number() && IsShownSize(other); };
  if (std::ranges::any_of(waiting, goesFirst)) return {};
  std::erase_if(waiting, std::not_fn(WaitsForSize));
  return waiting;
}

void BringInLine(Feature& annotation, Narrowing narrowing) {
  Feature* size = SizeToJoin(annotation, narrowing);
  if (!size) return;
  if (Feature& drawing = *annotation.Get(zeq::Drawing); IsPutByHand(drawing))
    PointAtLineOf(*size, drawing);
  else
    StandInLineWith(*size, annotation);
}

void BringInLineWith(Feature& dimension, Narrowing narrowing) {
  for (Feature* each : WaitingForSize(dimension)) BringInLine(*each, narrowing);
}

bool ReadsAsSurface(Feature& annotation) {
  Feature* support = IntactTTRS(zeq::WithoutDirection(zeq::MainSupportOf(annotation)));
  if (!support || !WaitsForSize(&annotation) || annotation.Get(zeq::Drawing)->Items(LeadersOf).empty()) return false;
  return !SizeToJoin(annotation) && (AreSidesOfWidth(*support) || SizeToReadWith(annotation));
}

}  // namespace host
