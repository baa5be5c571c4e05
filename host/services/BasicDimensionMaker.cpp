#include "services/BasicDimensionMaker.h"

#include "annotation/Datums.h"
#include "annotation/DimensionDisplays.h"
#include "annotation/DimensionLimits.h"
#include "annotation/DimensionStore.h"
#include "annotation/Set.h"
#include "annotation/SetStore.h"
#include "annotation/Traits.h"
#include "annotation/View.h"
#include "constructed/ConstructedStore.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionFooting.h"
#include "model/Attempt.h"
#include "services/Placement.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

using namespace zeq;

bool CanCarryDimension(Feature* ttrs) { return ttrs && !HasLostGeometry(*ttrs); }

// The own TTRS of that geometry, which is made unless it exists; null when the support allows none.
Feature* Constructed(Feature& set, QORConstructionCode code, Feature& support) {
  const Features existing = support.PointedAtBy(constructed::Source);
  const auto found =
      std::ranges::find(existing, code, [](const Feature* each) { return each->Get(constructed::Code); });
  const Feature* geometry = found != existing.end() ? *found : Construct(set, code, support);
  return geometry ? geometry->Items(constructed::OwnTTRS).front() : nullptr;
}

// A dimension holds on one surface. Of a slot, neither side is what the tolerance locates, but the plane between them.
Feature* LocatorOf(Feature& set, Feature* support) {
  if (!support->Get(ttrs::Composite)) return support;
  for (const QORConstructionCode code : {QORCylinderLine, QORElementsPlane, QORMedianPlane})
    if (Feature* locator = Constructed(set, code, *support); CanCarryDimension(locator)) return locator;
  return nullptr;
}

Features DatumSupportsOf(const Feature& annotation) {
  const Feature* frame = annotation.Is(ReferenceFrameType) ? &annotation : annotation.Get(ReferenceFrame);
  Features supports;
  if (!frame) return supports;
  for (const Feature* label : BoxLabelsOf(*frame))
    if (const Feature* datum = label->Get(NamedDatum)) supports.push_back(MainSupportOf(*datum));
  std::erase_if(supports, std::not_fn(CanCarryDimension));
  return supports;
}

// What says where a member lies: of a slot the axis of one end, of a rectangular hole both its median planes.
Features LocatedPartsOf(Feature* member) {
  const Features components = member->Get(TTRSComponents);
  const QORTTRSCanonicity canonicity = member->Get(ttrs::Canonicity);
  if (canonicity == QORCanonicityCylindricalTabSlot) return {components.front()};
  if (!HasTwoWidths(canonicity)) return {member};
  Features widths;
  for (Feature* component : components) {
    if (component->Get(ttrs::Canonicity) == QORCanonicityCylindricalTabSlot) return LocatedPartsOf(component);
    if (component->Get(ttrs::Canonicity) == QORCanonicityTabSlot) widths.push_back(component);
  }
  return widths;
}

// Those of a pattern, or bores that differ in size and don't share one axis.
std::vector<Features> LocatedMembersOf(Feature* support) {
  const bool isGroup = TypicalMemberOf(support) != support ||
                       (HoldsFeaturesOfSize(*support) && !HasTwoWidths(support->Get(ttrs::Canonicity)) &&
                        support->Get(ttrs::Class) != QORClassCylindrical);
  std::vector<Features> members;
  for (Feature* member : isGroup ? support->Get(TTRSComponents) : Features{support})
    if (CanCarryDimension(member)) members.push_back(LocatedPartsOf(member));
  return members;
}

bool IsListed(const Feature& annotation, const Features& pair) {
  return std::ranges::any_of(annotation.Items(BasicDimensions), [&](const Feature* dimension) {
    const Feature* support = MainSupportOf(*dimension);
    return support && std::ranges::is_permutation(support->Items(TTRSComponents), pair);
  });
}

bool IsImplied(const Feature& drawing) {
  const double value = MeasuredValueOf(drawing);
  return MeasureOf(drawing) == Measure::Angle ? std::abs(value - QORPI / 2) < QORFunctionEpsg()
                                              : value < QORGetDefaultTolerance().distance;
}

// The view stands across the axis, so that both coordinates of a hole can be read in it.
Feature* ViewFor(Feature& dimension, const Shape& located, bool acrossAxis) {
  const QORPickData pick{located.Centre()};
  if (acrossAxis) {
    for (const Feature* view : dimension.Father()->Items(Views))
      if (Feature* drafting = view->Get(DraftingView);
          drafting && drafting->Get(DraftingPlane).GetNormal().IsParallel(located.Direction()))
        return drafting;
    const auto search = QORService<QORIZEQViewSearch>();
    if (!search || FAILED(search->SetAnnotation(QORIZEQ_var(&dimension)))) return nullptr;
    search->SetPickData(pick);
    return CreateView(*dimension.Father(), search->PlaneAcross(located.Direction()), QORZEQFrontView).Get(DraftingView);
  }
  QORPlace place;
  if (const auto placement = QORService<QORIZEQPlacement>())
    placement->PlaceAnnotation(QORIZEQ_var(&dimension), pick, false, place);
  return Feature::Of(place.draftingView);
}

bool Add(Feature& annotation, const Features& pair, QORDrwDimType type, const QORDimDefinition& definition = {},
         bool evenIfImplied = false) {
  QORAttempt attempt;
  Feature& dimension = CreateAnnotation(*annotation.Father(), BasicDimensionType, [&](Feature& each) {
    SetTypeOfDimension(each, type == QORDrwDimAngle ? QORZEQAngularDimension : QORZEQLinearDimension);
    each.Set(Supports, {FindOrMakeTTRS(*each.Document(), pair)});
  });
  const Shape located = ShapesOf(*pair.back()).front();
  Feature* view = ViewFor(dimension, located, definition.measuringMode != QORDrwDimAutomatic && located.HasAxis());
  if (!view || !DrawDimension(dimension, *view, type, definition)) return false;
  if (!evenIfImplied && IsImplied(*dimension.Get(Drawing))) return false;
  StepFurtherOff(*dimension.Get(Drawing));
  RememberFigure(*dimension.Get(Drawing));
  annotation.Append(BasicDimensions, &dimension);
  return SUCCEEDED(attempt.KeepIf(S_OK));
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
  const Shape first = ShapesOf(*from).front(), second = ShapesOf(*to).front();
  const bool areAtAngle = AreAtAngle(first, second);
  const bool hasAngle = areAtAngle && needsAngle &&
                        Add(annotation, {from, to}, QORDrwDimAngle, {.angleSector = AcuteSector(first, second)});
  if (!FigureOf(Measure::Distance, {{first}, {second}})) return hasAngle;
  if (!cartesian || areAtAngle || first.Is(Shape::Kind::Plane) || second.Is(Shape::Kind::Plane))
    return Add(annotation, {from, to}, QORDrwDimDistance) || hasAngle;
  const bool hasHorizontal = Add(annotation, {from, to}, QORDrwDimDistance, {.measuringMode = QORDrwDimHorizontal});
  return Add(annotation, {from, to}, QORDrwDimDistance, {.measuringMode = QORDrwDimVertical}) || hasHorizontal;
}

// Geometry that was constructed for no dimension goes again.
void Locate(Feature& annotation, Feature* from, Feature* to, bool cartesian, bool needsAngle = true) {
  QORAttempt attempt;
  Feature* const start = LocatorOf(*annotation.Father(), from);
  attempt.KeepIf(OkIf(AddBetween(annotation, start, LocatorOf(*annotation.Father(), to), cartesian, needsAngle)));
}

Shape ShapeFor(Feature& ttrs) { return ShapesOf(ttrs).front(); }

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

// Beyond the first member of a pattern, each only has its radius about an axis.
void LocateFromDatums(Feature& annotation, const Features& datums, Feature* located, bool cartesian, bool isFirst) {
  const Features needless = DatumsWithNeedlessAngle(datums, located);
  for (Feature* datum : datums) {
    const bool hasRadius =
        !cartesian && ClassOf(datum) != QORClassPlanar && !AreAtAngle(ShapeFor(*datum), ShapeFor(*located));
    if (isFirst || hasRadius) Locate(annotation, datum, located, cartesian, !std::ranges::count(needless, datum));
  }
}

// Neither is the place of the element measured in full from the datum, nor does it go without saying. From an axis that
// slants, the distance leaves open how far along it the element lies.
bool LacksDistance(Feature* datum, Feature* located) {
  const Shape one = ShapeFor(*datum), other = ShapeFor(*located);
  const bool hasPlane = one.Is(Shape::Kind::Plane) || other.Is(Shape::Kind::Plane);
  const bool slants = AreAtAngle(one, other) && !AreOrthogonal(one, other);
  return (slants || !FigureOf(Measure::Distance, {{one}, {other}})) && !(hasPlane && AreOrthogonal(one, other));
}

// What lies askew to its datums has no distance from them. The line or point has one in which it meets the first.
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
  const std::size_t before = annotation.Items(BasicDimensions).size();
  Feature& set = *annotation.Father();
  Feature* both = FindOrMakeTTRS(*annotation.Document(), Features{LocatorOf(set, *met), LocatorOf(set, located)});
  Feature* trace = both ? Constructed(set, shape.HasAxis() ? QORPlaneLinePoint : QORPlanePlaneLine, *both) : nullptr;
  if (!CanCarryDimension(trace)) return;
  for (Feature* datum : others)
    if (!LacksDistance(datum, trace)) Locate(annotation, datum, trace, cartesian);
  LocateTrace(annotation, others, trace, cartesian);
  attempt.KeepIf(OkIf(annotation.Items(BasicDimensions).size() > before));
}

// Of the four angles between planes through an axis, the one in which the direction lies.
int SectorAround(const QORMathVector& direction, const Features& planes) {
  const MeasuredElements elements{{ShapesOf(*planes[0]).front()}, {ShapesOf(*planes[1]).front()}};
  std::pair<double, int> best;
  for (int sector = 0; sector < 4; ++sector)
    if (const auto angle = FigureOf(Measure::Angle, elements, {.sector = sector}))
      best = std::max(best, {(angle->middle - *angle->vertex).Normalized() * direction, sector});
  return best.second;
}

// The angle from one member of a pattern to the next, about the axis of a datum. False when they have none.
bool Divide(Feature& annotation, const Features& datums, Feature* from, Feature* to) {
  const auto axisOf = [](Feature* datum) { return CommonAxis(MembersOf(datum)); };
  const auto datum = std::ranges::find_if(datums, [&](Feature* each) { return axisOf(each).has_value(); });
  if (datum == datums.end()) return false;
  const QORMathLine axis = *axisOf(*datum);
  QORAttempt attempt;
  Features planes;
  QORMathVector between;
  for (Feature* member : {from, to}) {
    const QORMathPoint centre = ShapesOf(*member).front().Centre();
    between = between + (centre - axis.Project(centre)).Normalized();
    if (Feature* both = FindOrMakeTTRS(*annotation.Document(), Features{*datum, member}))
      planes.push_back(Constructed(*annotation.Father(), QORElementsPlane, *both));
  }
  const bool hasAngle = std::ranges::count_if(planes, CanCarryDimension) == 2 &&
                        (IsListed(annotation, planes) ||
                         Add(annotation, planes, QORDrwDimAngle, {.angleSector = SectorAround(between, planes)}, true));
  return SUCCEEDED(attempt.KeepIf(OkIf(hasAngle)));
}

}  // namespace

class BasicDimensionMaker : public QORIXOVBasicDimensionMaker {
public:
  HRESULT CreateBasicDimensions(QORIZEQ* object, bool cartesian) override {
    const QORIZEQSetServices_var set = Ask(object, &QORIZEQ::GetSet);
    if (!set || FAILED(set->PrepareBasicDimensions(object))) return E_FAIL;
    Feature& annotation = *Feature::Of(object);
    const Features datums = DatumSupportsOf(annotation);
    const bool isFrame = annotation.Is(ReferenceFrameType);
    std::vector<Features> located;
    if (isFrame)
      for (Feature* datum : datums) located.push_back({datum});
    else
      located = LocatedMembersOf(MainSupportOf(annotation));

    // In cartesian coordinates a pattern is a chain that begins at the datums; else each member has its radius and its
    // angle, as far as a datum has the axis for them.
    for (std::size_t each = 0; each < located.size(); ++each) {
      for (Feature* part : located[each]) {
        LocateFromDatums(annotation, datums, part, cartesian, each == 0 || isFrame);
        if (each == 0 && !isFrame) LocateTrace(annotation, datums, part, cartesian);
      }
      if (each == 0) continue;
      const Features &former = located[each - 1], &present = located[each];
      if (cartesian || isFrame || !Divide(annotation, datums, former.front(), present.front()))
        for (std::size_t part = 0; part < std::min(former.size(), present.size()); ++part)
          Locate(annotation, former[part], present[part], cartesian || !isFrame);
    }
    annotation.Announce(Change::Modified);
    return S_OK;
  }
};
QOR_SERVICE(BasicDimensionMaker, QORIXOVBasicDimensionMaker)

}  // namespace host
