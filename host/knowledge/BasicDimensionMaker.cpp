#include "knowledge/BasicDimensionMaker.h"

#include <ranges>

#include "annotation/Datums.h"
#include "annotation/DimensionStore.h"
#include "annotation/Set.h"
#include "annotation/Tolerances.h"
#include "annotation/Traits.h"
#include "constructed/ConstructedStore.h"
#include "constructed/OneFeature.h"
#include "drafting/Crowding.h"
#include "drafting/DimensionDrawingStore.h"
#include "geometry/ElementStore.h"
#include "knowledge/ExactDimensions.h"
#include "knowledge/ExactPlaces.h"
#include "knowledge/ExactProfile.h"
#include "knowledge/FormerDimensions.h"
#include "knowledge/HeldTogether.h"
#include "knowledge/OtherSizes.h"
#include "knowledge/OutdatedPlaces.h"
#include "knowledge/PitchCircle.h"
#include "knowledge/Validity.h"
#include "model/Attempt.h"
#include "ttrs/DerivedTTRS.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// What says where a member lies: of a slot the middle of its ends, of a rectangular hole both its median planes.
Features LocatedPartsOf(Feature* member) {
  const Features components = member->Get(TTRSComponents);
  const QORTTRSCanonicity canonicity = member->Get(ttrs::Canonicity);
  if (!HasTwoWidths(canonicity)) return {member};
  if (Feature* width = OnlyWidthOf(*member)) return {width};
  Features widths;
  for (Feature* component : components) {
    if (component->Get(ttrs::Canonicity) == QORCanonicityCylindricalTabSlot) return {component};
    if (component->Get(ttrs::Canonicity) == QORCanonicityTabSlot) widths.push_back(component);
  }
  return widths;
}

// Those of a pattern, or bores that differ in size and don't share one axis, or the ends of several slots.
Features MembersOfGroup(Feature* support) {
  const auto areRound = [&] {
    return support->Get(ttrs::Role) == QORRoleProfile && std::ranges::all_of(ShapesOf(*support), &Shape::IsRoundWall);
  };
  const bool isGroup = TypicalMemberOf(support) != support || ((zeq::HoldsFeaturesOfSize(*support) || areRound()) &&
                                                               !HasTwoWidths(support->Get(ttrs::Canonicity)) &&
                                                               support->Get(ttrs::Class) != QORClassCylindrical);
  return isGroup ? support->Get(TTRSComponents) : Features{support};
}

std::vector<Features> LocatedMembersOf(const Feature& annotation, Feature* support) {
  const auto isLeftOpen = [&](Feature* part) {
    const Shape shape = ShapeFor(*part);
    return shape.Is(Shape::Kind::Plane) && !HoldsPlaceAlong(annotation, *part, shape.Direction());
  };
  std::vector<Features> members;
  for (Feature* member : MembersOfGroup(support))
    if (CanCarryDimension(member)) std::erase_if(members.emplace_back(LocatedPartsOf(member)), isLeftOpen);
  return members;
}

// Its own, that of its datums, and what directs its zone.
bool HasAllItsGeometry(const Feature& annotation) {
  return IntactTTRS(zeq::MainSupportOf(annotation)) &&
         (!annotation.Get(zeq::ZoneDirection) || IntactTTRS(annotation.Get(zeq::ZoneDirection))) &&
         std::ranges::all_of(SurfacesOfDatums(annotation), CanCarryDimension);
}

// A slot tells places across its width first.
Features PartsThatTell(Feature* member) {
  Features parts = LocatedPartsOf(member);
  if (member->Get(ttrs::Canonicity) == QORCanonicityElongatedPinHole)
    parts.insert(parts.begin(), WidthOfHole(*member, 0));
  return parts;
}

// A datum of several holes tells places by the middle of their circle, or else by each hole.
Features WhatTellsPlaces(std::span<Feature* const> datums) {
  Features found;
  for (Feature* datum : datums) {
    const Features members = MembersOfGroup(datum);
    if (members.size() > 1 && LiesEvenlyAboutAxis(*datum)) found.push_back(datum);
    for (Feature* member : members) std::ranges::copy(PartsThatTell(member), std::back_inserter(found));
  }
  return found;
}

Features PartsOf(std::span<const Features> members) {
  Features parts;
  for (const Features& each : members) std::ranges::copy(each, std::back_inserter(parts));
  return parts;
}

// Nothing is measured from it in that direction.
bool LeavesOpen(const Shape& datum, const QORMathVector& direction) {
  return datum.Is(Shape::Kind::Plane) ? datum.Direction().IsOrthogonal(direction)
                                      : datum.HasAxis() && datum.Direction().IsParallel(direction);
}

bool CouldLieElsewhere(const Feature& annotation, Feature& part, const Features& datums) {
  return std::ranges::any_of(DirectionsToLocate(ShapeFor(part), datums), [&](const QORMathVector& direction) {
    return HoldsPlaceAlong(annotation, part, direction) &&
           std::ranges::all_of(datums, [&](Feature* datum) { return LeavesOpen(ShapeFor(*datum), direction); });
  });
}

// All that lies to them may turn about their common direction.
bool LeaveTurnOpen(const Features& datums) {
  const auto isAcross = [&](Feature* datum) {
    const Shape shape = ShapeFor(*datum);
    return !shape.IsPointLike() && !shape.Direction().IsParallel(ShapeFor(*datums.front()).Direction());
  };
  return std::ranges::none_of(datums, isAcross) && !KeepFromTurning(datums);
}

// The middle of a slot with round ends doesn't say how that is turned. On a circle, all of a pattern are turned alike.
void OrientSlots(Feature& annotation, const Features& datums, Feature* located) {
  const Features members = MembersOfGroup(located);
  if (members.size() > 1 && MannerOfPlaces(annotation) != PlacesByCoordinates) return;
  Features widths;
  for (Feature* member : members)
    if (CanCarryDimension(member) && member->Get(ttrs::Canonicity) == QORCanonicityElongatedPinHole)
      widths.push_back(WidthOfHole(*member, 0));
  OrientToDatums(annotation, datums, widths);
}

// The face that a pattern has copied for that part, in its instance. Of a thread it is that of the wall.
using PatternFace = std::pair<const Feature*, const Feature*>;
PatternFace PatternFaceOf(Feature& part) {
  const Referent referent = Referent::Of(*RGEsOf(part).front());
  Feature& element = *referent.elements.front();
  Feature* source = element.Get(constructed::Source);
  return source ? PatternFaceOf(*source) : PatternFace{referent.instance, &OriginalOf(element)};
}

std::vector<Features> ByPattern(const Features& parts) {
  std::vector<std::pair<PatternFace, Features>> patterns;
  for (Feature* part : parts) {
    const PatternFace face = PatternFaceOf(*part);
    const auto known = std::ranges::find(patterns, face, &std::pair<PatternFace, Features>::first);
    (known != patterns.end() ? *known : patterns.emplace_back(face, Features())).second.push_back(part);
  }
  const auto members = patterns | std::views::values;
  return {members.begin(), members.end()};
}

// Screws round several lids have a circle each.
void DimensionRings(Feature& annotation, const Features& datums, Features& parts) {
  for (const Features& ring : ByPattern(parts))
    if (ring.size() > 2 && DimensionCircle(annotation, datums, ring))
      std::erase_if(parts, [&](Feature* part) { return std::ranges::count(ring, part) > 0; });
}

// Where the datums leave it to turn about their axis, the user may have stated the distance of the centres.
bool HasCentreDistance(const Feature& tolerance, const Features& datums, const Features& parts) {
  if (!tolerance.Is(zeq::ToleranceType) || parts.size() != 1 || KeepFromTurning(datums)) return false;
  return std::ranges::any_of(tolerance.Items(zeq::BasicDimensions), [&](const Feature* dimension) {
    const Features ends =
        DirectDistanceOf(*dimension) ? zeq::MainSupportOf(*dimension)->Get(TTRSComponents) : Features();
    return std::ranges::count(ends, parts.front()) > 0 && std::ranges::find_first_of(ends, datums) != ends.end();
  });
}

// A pattern that has changed keeps the manner in which it is dimensioned, and only gets what it lacks.
void DimensionFeatures(Feature& annotation, const Features& datums, Feature* located, bool cartesian) {
  const std::vector<Features> members = LocatedMembersOf(annotation, located);
  Features parts = PartsOf(members);
  if (HasCentreDistance(annotation, datums, parts)) return;
  const PlacesManner manner = MannerOfPlaces(annotation);
  if (manner != PlacesUntold) cartesian = manner == PlacesByCoordinates;
  if (!cartesian && parts.size() == members.size()) {
    auto beside =
        std::ranges::stable_partition(parts, std::bind_front(LiesOnListedCircle, std::cref(annotation))).begin();
    if (beside == parts.begin()) beside = parts.end();
    if (DimensionCircle(annotation, datums, {parts.begin(), beside})) parts.erase(parts.begin(), beside);
    DimensionRings(annotation, datums, parts);
  }
  if (!parts.empty()) LocateFromDatums(annotation, datums, parts, cartesian);
  OrientSlots(annotation, datums, located);
}

// Each from those before it.
void DimensionDatums(Feature& frame, const Features& datums) {
  for (auto datum = datums.begin(); datum != datums.end(); ++datum)
    DimensionFeatures(frame, WhatTellsPlaces({datums.begin(), datum}), *datum, false);
}

bool IsProfile(const Feature& annotation) {
  const QORToleranceSymbol symbol = zeq::CharacteristicOf(annotation).symbol;
  return symbol == QORSymbolLineProfile || symbol == QORSymbolSurfaceProfile;
}

// At a glance, without a trial: a distance has to tell where the first of its features lies.
bool NeedsDistance(const Feature& tolerance, const Features& datums) {
  Feature* support = zeq::MainSupportOf(tolerance);
  const Features parts = PartsOf(LocatedMembersOf(tolerance, support));
  if (parts.empty() || zeq::CharacteristicOf(tolerance).symbol == QORSymbolAngularity) return false;
  Feature& first = *parts.front();
  return std::ranges::any_of(DirectionsToLocate(ShapeFor(first), datums), [&](const QORMathVector& direction) {
    return HoldsPlaceAlong(tolerance, first, direction) && LiesBeside(support, datums, direction);
  });
}

// The frame stands in line with one width of a slot or pocket, and none with the other.
bool HoldsOnlyOneWidth(const Feature& tolerance) {
  Feature* support = IntactTTRS(zeq::MainSupportOf(tolerance));
  const Feature* member = support ? TypicalMemberOf(support) : nullptr;
  const auto isOpen = [&](int index) {
    Feature* sides = WidthOfHole(*member, index);
    const auto width = sides ? WidthBetween(*sides) : std::nullopt;
    return width && !HoldsPlaceAlong(tolerance, *sides, width->inPlane) &&
           std::ranges::none_of(sides->PointedAtBy(zeq::Supports),
                                [](const Feature* each) { return each->Is(zeq::ToleranceType); });
  };
  return member && !OnlyWidthOf(*member) && (isOpen(0) || isOpen(1));
}

// The surfaces of its datums, and what of them tells places.
using IsSo = std::function<bool(const Feature& dimension, const Features& surfaces, const Features& datums)>;

// While all its geometry is there.
bool ListsOne(const Feature& annotation, const IsSo& isSo) {
  const auto dimensions = annotation.Items(zeq::BasicDimensions);
  if (dimensions.empty() || !HasAllItsGeometry(annotation)) return false;
  const Features surfaces = ReferencesOf(annotation);
  const Features datums = WhatTellsPlaces(surfaces);
  return std::ranges::any_of(dimensions, [&](const Feature* each) { return isSo(*each, surfaces, datums); });
}

bool IsMeasured(const Feature& dimension) {
  const Feature* drawing = dimension.Get(zeq::Drawing);
  return drawing && IntactTTRS(zeq::MainSupportOf(dimension)) && HasSize(*drawing);
}

// Then the list tells all, once. What is new still has to find its place.
void CompleteList(Feature& annotation, bool cartesian) {
  Features surfaces = ReferencesOf(annotation);
  const bool hasLostDatum = std::erase_if(surfaces, std::not_fn(CanCarryDimension)) > 0;
  const Features datums = WhatTellsPlaces(surfaces);
  const auto isElsewhere = [&](const Feature& each) {
    return RunsPastTolerance(annotation, each, surfaces) ||
           (!CanTellPlace(annotation, each) &&
            (LeadsElsewhere(annotation, each, surfaces) || BeginsBesideDatums(annotation, each, surfaces)));
  };
  const auto isMisdirected = [&](const Feature& each) {
    return (IntactTTRS(zeq::MainSupportOf(each)) && !IsMeasured(each)) || IsMeasuredAskew(each, datums) ||
           EndsBesideFeatures(annotation, each);
  };
  if (!hasLostDatum) {
    DropDimensions(annotation, isElsewhere);
    UnlistDimensions(annotation, isMisdirected);
  }
  if (annotation.Is(zeq::ReferenceFrameType))
    DimensionDatums(annotation, surfaces);
  else if (IsProfile(annotation))
    DimensionProfile(annotation, datums);
  else if (zeq::CharacteristicOf(annotation).symbol == QORSymbolAngularity)
    OrientToDatums(annotation, datums, PartsOf(LocatedMembersOf(annotation, zeq::MainSupportOf(annotation))));
  else
    DimensionFeatures(annotation, datums, zeq::MainSupportOf(annotation), cartesian);
  // What could be measured again later would tell a place for the second time.
  if (!hasLostDatum) DropDimensions(annotation, std::not_fn(IsMeasured));
}

// In its manner, with what the user has placed.
void BeginAnew(Feature& annotation, bool cartesian) {
  const PlacesManner manner = MannerOfPlaces(annotation);
  UnlistDimensions(annotation, [](const Feature& each) {
    const Feature* drawing = each.Get(zeq::Drawing);
    return drawing && !IsPutByHand(*drawing);
  });
  CompleteList(annotation, manner == PlacesUntold ? cartesian : manner == PlacesByCoordinates);
}

std::size_t CountNeeded(Feature& annotation, bool cartesian) {
  const QORAttempt trial;
  BeginAnew(annotation, cartesian);
  return annotation.Items(zeq::BasicDimensions).size();
}

// What was listed before a change may tell a place in another way than what is added for that, and so for the second
// time. Then the list begins anew.
void ListPlaces(Feature& annotation, bool cartesian) {
  if (annotation.Items(zeq::BasicDimensions).empty() || !HasAllItsGeometry(annotation))
    return CompleteList(annotation, cartesian);
  const std::size_t needed = CountNeeded(annotation, cartesian);
  {
    QORAttempt attempt;
    CompleteList(annotation, cartesian);
    if (SUCCEEDED(attempt.KeepIf(OkIf(annotation.Items(zeq::BasicDimensions).size() <= needed)))) return;
  }
  BeginAnew(annotation, cartesian);
}

// What leads to a feature that is level with this one serves as long as an annotation of that lists it too.
void DropWhatOthersLeft(Feature& annotation) {
  if (!HasAllItsGeometry(annotation)) return;
  const Features surfaces = ReferencesOf(annotation);
  DropDimensions(annotation, [&](const Feature& each) {
    const Feature* drawing = each.Get(zeq::Drawing);
    return drawing && !IsPutByHand(*drawing) && !IsShared(each) && LeadsElsewhere(annotation, each, surfaces);
  });
}

// Whether a size keeps its limits is for the user to say.
Features GiveWayToLimits(Feature& annotation, const QORAttempt& attempt) {
  Features limiting;
  DropDimensions(annotation, [&](const Feature& each) {
    Feature* other = attempt.HasMade(each.Get(zeq::Drawing)) ? DimensionLimiting(each) : nullptr;
    if (other && !std::ranges::count(limiting, other)) limiting.push_back(other);
    return other != nullptr;
  });
  return limiting;
}

}  // namespace

Features ReferencesOf(const Feature& annotation) {
  Features surfaces = SurfacesOfDatums(annotation);
  if (surfaces.empty() || !HasAllItsGeometry(annotation)) return surfaces;
  Feature* support = zeq::MainSupportOf(annotation);
  const auto areOpen = [&](const Features& datums) {
    const Features parts = PartsOf(LocatedMembersOf(annotation, support));
    return !parts.empty() && (LeaveTurnOpen(datums) || CouldLieElsewhere(annotation, *parts.front(), datums));
  };
  for (const Feature* other = nullptr; (other = NextHeldTogetherWith(annotation, other));) {
    Feature* held = zeq::MainSupportOf(*other);
    const bool isThere = HasPlaceWithin(held, support) || HasPlaceWithin(support, held);
    if (isThere || !areOpen(WhatTellsPlaces(surfaces))) break;
    surfaces.push_back(held);
  }
  return surfaces;
}

bool HasFaultyPlaces(Feature& annotation) {
  const Features listed = annotation.Get(zeq::BasicDimensions);
  if (!annotation.HasBlock(zeq::BasicDimensionsBlock) || !HasAllItsGeometry(annotation) || HasLostReference(annotation))
    return false;
  Features telling = listed;
  std::erase_if(telling, [](const Feature* each) { return !IsMeasured(*each) || IsImplied(*each->Get(zeq::Drawing)); });
  const QORAttempt trial;
  CompleteList(annotation, false);
  const Features complete = annotation.Get(zeq::BasicDimensions);
  const auto areAmong = [](const Features& some, const Features& all) {
    return std::ranges::all_of(some, [&](Feature* each) { return std::ranges::count(all, each) > 0; });
  };
  return !areAmong(complete, listed) || !areAmong(telling, complete);
}

bool HasImpliedPlace(Feature& tolerance) {
  if (!HasAllItsGeometry(tolerance) || HasLostReference(tolerance) || IsPlaceLeftOpen(tolerance)) return false;
  const Features datums = ReferencesOf(tolerance);
  if (datums.empty() || NeedsDistance(tolerance, datums)) return false;
  const QORAttempt trial;
  CompleteList(tolerance, false);
  return tolerance.Items(zeq::BasicDimensions).empty();
}

bool IsPlaceLeftOpen(const Feature& annotation) {
  if (!annotation.Is(zeq::ToleranceType) || !HasAllItsGeometry(annotation) ||
      zeq::CharacteristicOf(annotation).symbol != QORSymbolPosition)
    return false;
  const Features datums = WhatTellsPlaces(ReferencesOf(annotation));
  const std::vector<Features> members = LocatedMembersOf(annotation, zeq::MainSupportOf(annotation));
  return !datums.empty() && members.size() == 1 && std::ranges::any_of(members.front(), [&](Feature* part) {
    return CouldLieElsewhere(annotation, *part, datums);
  });
}

class BasicDimensionMaker : public QORIXOVBasicDimensionMaker {
public:
  HRESULT CreateBasicDimensions(QORIZEQ* object, bool cartesian, QORIZEQList* limited) override {
    const QORIZEQSetServices_var set = Ask(object, &QORIZEQ::GetSet);
    if (!set || FAILED(set->PrepareBasicDimensions(object))) return E_FAIL;
    Feature& annotation = *Feature::Of(object);
    QORAttempt attempt;
    const FormerDimensions former(annotation);
    DropWhatOthersLeft(annotation);
    ListPlaces(annotation, cartesian);
    for (Feature* each : GiveWayToLimits(annotation, attempt))
      if (limited) limited->Append(each);
    Features made = annotation.Get(zeq::BasicDimensions);
    std::erase_if(made, [&](Feature* each) { return !attempt.HasMade(each->Get(zeq::Drawing)); });
    former.GiveWayTo(made);
    if (!made.empty()) PlaceDimensions(made);
    Feature::UpdateChanged();
    annotation.Announce(Change::Modified);
    return attempt.KeepIf(HoldsOnlyOneWidth(annotation) ? S_FALSE : S_OK);
  }

  // What the program has listed was complete. In a list of his own the user may want no more than he has put there.
  HRESULT RenewBasicDimensions(QORIZEQ* object, bool wasLost) override {
    const Feature* annotation = Feature::Of(object);
    if (!annotation) return S_FALSE;
    for (Feature* other : IsShared(*annotation) ? annotation->PointedAtBy(zeq::BasicDimensions) : Features())
      if (!CanTellPlace(*other, *annotation)) RenewBasicDimensions(QORIZEQ_var(other), false);
    const auto isLeftBehind = [&](const Feature& each, const Features& surfaces, const Features&) {
      const Feature* drawing = each.Get(zeq::Drawing);
      return !drawing || (IsPutByHand(*drawing) && !IntactTTRS(zeq::MainSupportOf(each))) ||
             (!wasLost && !IsShared(each) && LeadsElsewhere(*annotation, each, surfaces));
    };
    const auto isOutdated = [&](const Feature& each, const Features&, const Features& datums) {
      return !IsPutByHand(*each.Get(zeq::Drawing)) || SlantsAlone(*annotation, each, datums);
    };
    const bool isOpen = !ListsOne(*annotation, isLeftBehind) && ListsOne(*annotation, isOutdated);
    return isOpen ? CreateBasicDimensions(object, false, nullptr) : S_FALSE;
  }

  bool NeedsCoordinates(QORIZEQ* object) override {
    const QORAttempt trial;
    const QORIZEQSetServices_var set = Ask(object, &QORIZEQ::GetSet);
    if (!set || FAILED(set->PrepareBasicDimensions(object))) return false;
    Feature& annotation = *Feature::Of(object);
    ListPlaces(annotation, false);
    return MannerOfPlaces(annotation) == PlacesByCoordinates;
  }

  bool IsPlaceLeftOpen(QORIZEQ* object) override {
    const Feature* annotation = Feature::Of(object);
    return annotation && host::IsPlaceLeftOpen(*annotation);
  }
};
QOR_SERVICE(BasicDimensionMaker, QORIXOVBasicDimensionMaker)

}  // namespace host
