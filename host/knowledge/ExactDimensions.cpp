#include "knowledge/ExactDimensions.h"

#include "annotation/DimensionDisplays.h"
#include "annotation/DimensionLimits.h"
#include "annotation/DimensionStore.h"
#include "annotation/SetStore.h"
#include "annotation/ToleranceStore.h"
#include "annotation/View.h"
#include "constructed/ConstructedStore.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionPlace.h"
#include "knowledge/Contradictions.h"
#include "model/Attempt.h"
#include "services/Placement.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {

namespace {

bool IsImplied(const Feature& drawing) {
  const double value = MeasuredValueOf(drawing);
  return MeasureOf(drawing) == Measure::Angle ? std::abs(value - QORPI / 2) < QORFunctionEpsg()
                                              : value < QORGetDefaultTolerance().distance;
}

// The view stands across the axis, so that both coordinates of a hole can be read in it.
Feature* ViewFor(Feature& dimension, const Shape& located, bool acrossAxis) {
  const QORPickData pick{located.Centre()};
  if (acrossAxis) {
    for (const Feature* view : dimension.Father()->Items(zeq::Views))
      if (Feature* drafting = view->Get(zeq::DraftingView);
          drafting && drafting->Get(DraftingPlane).GetNormal().IsParallel(located.Direction()))
        return drafting;
    const auto search = QORService<QORIZEQViewSearch>();
    if (!search || FAILED(search->SetAnnotation(QORIZEQ_var(&dimension)))) return nullptr;
    search->SetPickData(pick);
    return zeq::CreateView(*dimension.Father(), search->PlaneAcross(located.Direction()), QORZEQFrontView)
        .Get(zeq::DraftingView);
  }
  QORPlace place;
  if (const auto placement = QORService<QORIZEQPlacement>())
    placement->PlaceAnnotation(QORIZEQ_var(&dimension), pick, false, place);
  return Feature::Of(place.draftingView);
}

// Of the four angles, the nearer one of the two smaller.
int AcuteSector(const Shape& from, const Shape& to) {
  std::tuple<double, double, int> best{QORMathInfinite, 0, 0};
  for (int sector = 0; sector < 4; ++sector)
    if (const auto angle = FigureOf(Measure::Angle, {{from}, {to}}, {.sector = sector}))
      best =
          std::min(best, {std::round(angle->value / QORFunctionEpsg()), angle->middle.DistanceTo(to.Centre()), sector});
  return std::get<int>(best);
}

bool AreAtAngle(const Shape& one, const Shape& other) { return FigureOf(Measure::Angle, {{one}, {other}}).has_value(); }

// Axes that pass each other have an angle and a distance.
bool AddBetween(Feature& annotation, Feature* from, Feature* to, bool cartesian, bool needsAngle) {
  if (!from || !to || from == to || IsListed(annotation, {from, to})) return false;
  const Shape first = ShapeFor(*from), second = ShapeFor(*to);
  const bool areAtAngle = AreAtAngle(first, second);
  const bool hasAngle =
      areAtAngle && needsAngle &&
      AddDimension(annotation, {from, to}, {QORDrwDimAngle, {.angleSector = AcuteSector(first, second)}});
  if (!FigureOf(Measure::Distance, {{first}, {second}})) return hasAngle;
  if (!cartesian || areAtAngle || first.Is(Shape::Kind::Plane) || second.Is(Shape::Kind::Plane))
    return AddDimension(annotation, {from, to}, {QORDrwDimDistance}) || hasAngle;
  const bool hasHorizontal =
      AddDimension(annotation, {from, to}, {QORDrwDimDistance, {.measuringMode = QORDrwDimHorizontal}});
  return AddDimension(annotation, {from, to}, {QORDrwDimDistance, {.measuringMode = QORDrwDimVertical}}) ||
         hasHorizontal;
}

bool AreAskew(Feature* datum, Feature* located) {
  const Shape one = ShapeFor(*datum), other = ShapeFor(*located);
  return Angle(one, other) && !AreParallel(one, other) && !AreOrthogonal(one, other);
}

// One angle says how an element lies in the plane of two datum directions, and a second one how it lies in space. Those
// of 0° and 90° go without saying.
Features DatumsWithNeedlessAngle(const Features& datums, Feature* located) {
  const QORMathVector own = ShapeFor(*located).Direction();
  std::vector<QORMathVector> known;
  const auto tellsNothing = [&](const QORMathVector& direction) {
    return known.size() > 1 || (!known.empty() && std::abs((known[0] ^ direction) * own) <= QORFunctionEpsg());
  };
  Features needless;
  for (const bool askew : {false, true})
    for (Feature* datum : datums) {
      if (AreAskew(datum, located) != askew) continue;
      const QORMathVector direction = ShapeFor(*datum).Direction();
      if (!tellsNothing(direction))
        known.push_back(direction);
      else if (askew)
        needless.push_back(datum);
    }
  return needless;
}

// Neither is the place of the element measured in full from the datum, nor does it go without saying. From an axis that
// slants, the distance leaves open how far along it the element lies.
bool LacksDistance(Feature* datum, Feature* located) {
  const Shape one = ShapeFor(*datum), other = ShapeFor(*located);
  const bool hasPlane = one.Is(Shape::Kind::Plane) || other.Is(Shape::Kind::Plane);
  const bool slants = AreAtAngle(one, other) && !AreOrthogonal(one, other);
  return (slants || !FigureOf(Measure::Distance, {{one}, {other}})) && !(hasPlane && AreOrthogonal(one, other));
}

}  // namespace

bool CanCarryDimension(Feature* element) { return element && !HasLostGeometry(*element); }

Shape ShapeFor(Feature& element) { return ShapesOf(element).front(); }

Feature* Constructed(Feature& set, QORConstructionCode code, Feature& support, Feature* reference) {
  const Features existing = support.PointedAtBy(constructed::Source);
  const auto found =
      std::ranges::find(existing, code, [](const Feature* each) { return each->Get(constructed::Code); });
  Feature* geometry = found != existing.end() ? *found : Construct(set, code, support, reference);
  if (geometry && found == existing.end()) geometry->Set(constructed::ForDimensions, true);
  return geometry ? geometry->Items(constructed::OwnTTRS).front() : nullptr;
}

Feature* LocatorOf(Feature& set, Feature* support) {
  if (!support->Get(ttrs::Composite)) return support;
  for (const QORConstructionCode code : {QORCylinderLine, QORElementsPlane, QORMedianPlane})
    if (Feature* locator = Constructed(set, code, *support); CanCarryDimension(locator)) return locator;
  return nullptr;
}

bool IsListed(const Feature& annotation, const Features& elements) {
  return std::ranges::any_of(annotation.Items(zeq::BasicDimensions), [&](const Feature* dimension) {
    Feature* support = zeq::MainSupportOf(*dimension);
    return support && (elements.size() == 1 ? support == elements.front()
                                            : std::ranges::is_permutation(support->Items(TTRSComponents), elements));
  });
}

bool AddDimension(Feature& annotation, const Features& elements, ExactDimension wanted) {
  QORAttempt attempt;
  Feature& dimension = zeq::CreateAnnotation(*annotation.Father(), zeq::BasicDimensionType, [&](Feature& each) {
    zeq::SetTypeOfDimension(each, wanted.type == QORDrwDimAngle ? QORZEQAngularDimension : QORZEQLinearDimension);
    each.Set(zeq::Supports, {elements.size() == 1 ? elements.front() : FindOrMakeTTRS(*each.Document(), elements)});
  });
  const Shape located = ShapeFor(*elements.back());
  Feature* view = ViewFor(dimension, located, wanted.type != QORDrwDimAngle && located.HasAxis());
  if (!view) return false;
  if (wanted.valueAt) wanted.definition.location = view->Get(DraftingPlane).To2D(*wanted.valueAt);
  if (!zeq::DrawDimension(dimension, *view, wanted.type, wanted.definition)) return false;
  if (!wanted.evenIfImplied && IsImplied(*dimension.Get(zeq::Drawing))) return false;
  if (HasOtherLimitsElsewhere(dimension)) return false;
  StepFurtherOff(*dimension.Get(zeq::Drawing));
  RememberFigure(*dimension.Get(zeq::Drawing));
  annotation.Append(zeq::BasicDimensions, &dimension);
  return SUCCEEDED(attempt.KeepIf(S_OK));
}

// Geometry that was constructed for no dimension goes again.
void Locate(Feature& annotation, Feature* from, Feature* to, bool cartesian, bool needsAngle) {
  QORAttempt attempt;
  Feature* const start = LocatorOf(*annotation.Father(), from);
  attempt.KeepIf(OkIf(AddBetween(annotation, start, LocatorOf(*annotation.Father(), to), cartesian, needsAngle)));
}

void LocateFromDatums(Feature& annotation, const Features& datums, Feature* located, bool cartesian) {
  const Features needless = DatumsWithNeedlessAngle(datums, located);
  for (Feature* datum : datums) Locate(annotation, datum, located, cartesian, !std::ranges::count(needless, datum));
}

void LocateTrace(Feature& annotation, const Features& datums, Feature* located, bool cartesian) {
  const Shape shape = ShapeFor(*located);
  const auto met = std::ranges::find_if(datums, [&](Feature* datum) {
    return ShapeFor(*datum).Is(Shape::Kind::Plane) && !AreParallel(ShapeFor(*datum), shape);
  });
  Features others;
  std::ranges::copy_if(datums, std::back_inserter(others), [&](Feature* datum) {
    return met != datums.end() && datum != *met && LacksDistance(datum, located);
  });
  if (others.empty()) return;

  QORAttempt attempt;
  const std::size_t before = annotation.Items(zeq::BasicDimensions).size();
  Feature& set = *annotation.Father();
  Feature* both = FindOrMakeTTRS(*annotation.Document(), Features{LocatorOf(set, *met), LocatorOf(set, located)});
  Feature* trace = both ? Constructed(set, shape.HasAxis() ? QORPlaneLinePoint : QORPlanePlaneLine, *both) : nullptr;
  if (!CanCarryDimension(trace)) return;
  for (Feature* datum : others)
    if (!LacksDistance(datum, trace)) Locate(annotation, datum, trace, cartesian);
  LocateTrace(annotation, others, trace, cartesian);
  attempt.KeepIf(OkIf(annotation.Items(zeq::BasicDimensions).size() > before));
}

}  // namespace host
