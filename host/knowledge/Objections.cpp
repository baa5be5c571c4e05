#include "knowledge/Objections.h"

#include <algorithm>
#include <functional>
#include <ranges>

#include "annotation/AreaRelation.h"
#include "annotation/Datums.h"
#include "annotation/DimensionStore.h"
#include "annotation/Labels.h"
#include "annotation/Tolerance.h"
#include "annotation/ToleranceZoneStore.h"
#include "annotation/Tolerances.h"
#include "annotation/Traits.h"
#include "constructed/ConstructedStore.h"
#include "constructed/OneFeature.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "knowledge/Contradictions.h"
#include "knowledge/ExpertTable.h"
#include "knowledge/OtherSizes.h"
#include "knowledge/ThreadOnWall.h"
#include "knowledge/TypedFrame.h"
#include "services/PlaceOnSize.h"
#include "ttrs/DerivedTTRS.h"
#include "ttrs/RGEStore.h"
#include "ttrs/RespecificationStore.h"
#include "ttrs/SeenFace.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

using Rules = std::vector<const char*>;
using zeq::Characteristic;

// The frame gives a material condition to a datum that has no size any more.
bool ModifiesDatumWithoutSize(const Feature& tolerance) {
  const Feature* frame = tolerance.Get(zeq::ReferenceFrame);
  if (!frame || !zeq::CharacteristicOf(tolerance).datumModifiers) return false;
  return std::ranges::any_of(frame->Items(zeq::FrameDatums), [&](const Feature* datum) {
    const Feature* modifier = zeq::ModifierOfDatum(tolerance, datum);
    return modifier && zeq::ConditionWrittenFor(tolerance, *modifier) != QORModifierNone &&
           IntactTTRS(zeq::MainSupportOf(*datum)) && !zeq::IsDatumOfSize(datum);
  });
}

// What is written in its frame, though its support has no axis, size or surface for it any more.
bool CarriesWhatDoesNotApply(const Feature& tolerance) {
  const auto outlives = [&](bool isWritten, zeq::Where Characteristic::*what) {
    return isWritten && zeq::Admits(tolerance, what) && !zeq::StillAdmits(tolerance, what);
  };
  return outlives(zeq::ConditionWrittenFor(tolerance, tolerance) != 0, &Characteristic::materialCondition) ||
         outlives(tolerance.Get(zeq::TangentPlane) == 1, &Characteristic::tangentPlane) ||
         outlives(tolerance.Get(zeq::HasProjectedZone), &Characteristic::projectedZone) ||
         outlives(zeq::ZoneKindOf(tolerance) == QORZEQCylindricalZone, &Characteristic::cylindricalZone) ||
         ModifiesDatumWithoutSize(tolerance);
}

// A line in a plane needs one.
bool HasUnsuitableDirection(const Feature& tolerance) {
  Feature* direction = IntactTTRS(tolerance.Get(zeq::ZoneDirection));
  if (direction) return !zeq::AcceptsZoneDirection(tolerance, direction);
  return zeq::CharacteristicOf(tolerance).directionRequired && !tolerance.Get(zeq::HasZoneDirection) &&
         zeq::StillAdmits(tolerance, &Characteristic::direction);
}

Features DatumsIn(const Feature& frame, const ChildrenKey& box) {
  Features datums;
  for (const Feature* label : frame.Items(box))
    if (Feature* datum = label->Get(zeq::NamedDatum)) datums.push_back(datum);
  return datums;
}

// Such as a bore, or the width of a slot. Equal seats of a shaft are several, as others are.
bool IsOneFeature(Feature& support) {
  return CountStretches(support).left < 2 &&
         (CountSurfacesOf(support) == 1 || (IsFeatureOfSize(&support) && TypicalMemberOf(&support) == &support));
}

bool IsWidthWithin(Feature* width, Feature* hole) {
  return HasTwoWidths(CanonicityOf(hole)) && IsFeatureOfSize(width) && LiesWithin(width, hole);
}

// Such as one of equal holes, of the seats of a shaft or of several faces.
bool IsOneOfSeveral(Feature* feature, Feature* several) {
  return HasPlaceWithin(feature, several) && IsOneFeature(*feature) && !IsOneFeature(*several);
}

// As one of several that make a common datum, a feature does lie to the others; so do several surfaces under one label,
// which A-A makes a common datum. A profile may go all over the part.
bool RefersToItself(const Feature& tolerance) {
  const Feature* frame = tolerance.Get(zeq::ReferenceFrame);
  const QORToleranceSymbol symbol = zeq::CharacteristicOf(tolerance).symbol;
  if (!frame || symbol == QORSymbolLineProfile || symbol == QORSymbolSurfaceProfile) return false;
  Feature* held = GeometryHeldBy(tolerance);
  const auto isOwn = [&](const Feature* datum) {
    Feature* surface = zeq::SurfaceOfDatum(*datum);
    return HaveOnePlace(surface, held) || IsWidthWithin(held, surface) || IsOneOfSeveral(surface, held);
  };
  return std::ranges::any_of(zeq::DatumBoxes, [&](const ChildrenKey* box) {
    const Features datums = DatumsIn(*frame, *box);
    return !datums.empty() && datums.size() == frame->Items(*box).size() && std::ranges::all_of(datums, isOwn) &&
           (datums.size() == 1 || IsOneFeature(*held));
  });
}

// In one box, or in one that names only datums of those before. After A, a common datum A-B still adds something.
bool RepeatsDatum(const Feature& frame) {
  const auto isAmong = [](const Features& others, const Feature* datum) {
    return std::ranges::any_of(others, [&](const Feature* other) {
      return HaveOnePlace(zeq::MainSupportOf(*datum), zeq::MainSupportOf(*other));
    });
  };
  Features former;
  for (const ChildrenKey* key : zeq::DatumBoxes) {
    const Features box = DatumsIn(frame, *key);
    if (!box.empty() && std::ranges::all_of(box, std::bind_front(isAmong, former))) return true;
    for (auto datum = box.begin(); datum != box.end(); ++datum)
      if (isAmong({box.begin(), datum}, *datum) && IsOneFeature(*zeq::MainSupportOf(**datum))) return true;
    former.insert(former.end(), box.begin(), box.end());
  }
  return false;
}

// Faces that were parallel would now be judged by the line in which they meet; bores are judged one by one.
bool HasLostDirection(const Feature& tolerance) {
  const QORToleranceSymbol symbol = zeq::CharacteristicOf(tolerance).symbol;
  const bool isOrientation =
      symbol == QORSymbolAngularity || symbol == QORSymbolPerpendicularity || symbol == QORSymbolParallelism;
  return isOrientation && zeq::HasComeApart(tolerance) && !zeq::HoldsFeaturesOfSize(*zeq::MainSupportOf(tolerance));
}

// No exact angle belongs to a symmetry, so it lies in line with all its datums, or square to them.
bool IsTurnedFromDatum(const Feature& tolerance) {
  const Feature* frame = tolerance.Get(zeq::ReferenceFrame);
  if (!frame || zeq::CharacteristicOf(tolerance).symbol != QORSymbolSymmetry) return false;
  return std::ranges::any_of(zeq::BoxLabelsOf(*frame), [&](const Feature* label) {
    const Feature* datum = label->Get(zeq::NamedDatum);
    Feature* surface = datum ? IntactTTRS(zeq::SurfaceOfDatum(*datum)) : nullptr;
    if (!surface) return false;
    const Shape one = ShapesOf(*surface).front(), other = ShapesOf(*zeq::MainSupportOf(tolerance)).front();
    return Angle(one, other) && !AreParallel(one, other) && !AreOrthogonal(one, other);
  });
}

// A hole right through the part, or a pin that stands in none.
bool HasTwoOpenEnds(Feature* feature) {
  constexpr double Beside = 10 * Resolution;
  if (!IntactTTRS(feature)) return false;
  const Feature& element = *Referent::Of(*RGEsOf(*feature).front()).elements.front();
  if (element.Is(ConstructedType)) return HasTwoOpenEnds(element.Get(constructed::Source));
  const std::optional<Shape> shape = ShapeOf(&element);
  if (!shape || !shape->HasAxis()) return false;
  const QORMathLine axis = shape->Axis();
  const QORMathVector along = axis.GetDirection();
  const Bodies& bodies = BodiesAround(element);
  return !RunsIntoMaterial({axis.GetPoint(shape->length + Beside), along}, bodies) &&
         !RunsIntoMaterial({axis.GetPoint(-Beside), -along}, bodies);
}

// Nothing tells from which end of its feature the zone is projected.
bool IsProjectedToEitherSide(const Feature& tolerance) {
  return tolerance.Get(zeq::HasProjectedZone) && !tolerance.Get(zeq::ProjectedZoneReference) &&
         zeq::StillAdmits(tolerance, &Characteristic::projectedZone) &&
         HasTwoOpenEnds(AlikeMembersOf(zeq::MainSupportOf(tolerance)).back());
}

Rules ObjectionsToTolerance(Feature& tolerance) {
  if (tolerance.HasBlock(zeq::DefaultAnnotationBlock))
    return IsOutdone(tolerance) ? Rules{"ZEQRuleFinerTolerance"} : Rules();
  Feature* support = zeq::MainSupportOf(tolerance);
  if (!support) return {"ZEQRuleNoGeometry"};
  Rules rules;
  if (HasLostGeometry(*support)) return rules;
  if (!SuitsItsGeometry(tolerance)) rules.push_back("ZEQRuleToleranceGeometry");
  if (RefersToItself(tolerance)) rules.push_back("ZEQRuleOwnDatum");
  if (const Feature* frame = tolerance.Get(zeq::ReferenceFrame); frame && RepeatsDatum(*frame))
    rules.push_back("ZEQRuleRepeatedDatum");
  if (CarriesWhatDoesNotApply(tolerance)) rules.push_back("ZEQRuleToleranceModifiers");
  if (HasUnsuitableDirection(tolerance) ||
      (tolerance.Get(zeq::HasProjectedZone) && !zeq::MeetsReferencePlane(tolerance)))
    rules.push_back("ZEQRuleZoneDirection");
  if (zeq::ProjectsIntoFeature(tolerance)) rules.push_back("ZEQRuleZoneInside");
  if (IsProjectedToEitherSide(tolerance)) rules.push_back("ZEQRuleZoneSide");
  if (tolerance.Get(zeq::HasShiftedProfile) && !zeq::WritesShift(tolerance)) rules.push_back("ZEQRuleProfileShift");
  if (IsOutdone(tolerance)) rules.push_back("ZEQRuleFinerTolerance");
  return rules;
}

Rules ObjectionsToFrame(const Feature& frame) { return RepeatsDatum(frame) ? Rules{"ZEQRuleRepeatedDatum"} : Rules(); }

// Several faces that made one plane, axis or median plane no longer do. What lies on one axis may differ in size, and
// bores may come into line.
bool HasChangedSurfaces(const Feature& datum) {
  Feature* surface = IntactTTRS(zeq::SurfaceOfDatum(datum));
  if (!surface || surface->Items(TTRSComponents).size() < 2 || IsDeclaredByNumbers(*surface)) return false;
  const auto place = [](int traits) { return traits & zeq::WithAxis ? traits & ~zeq::WithSize : traits; };
  const int present = zeq::TraitsOf(surface), meant = zeq::TraitsMeantBy(datum);
  return place(present) != place(meant) && zeq::UnityOf(present) <= zeq::UnityOf(meant);
}

bool LiesOffItsDatum(const Feature& target) {
  const Feature* datum = zeq::DatumOfTarget(target);
  Feature *own = IntactTTRS(zeq::MainSupportOf(target)), *surface = datum ? zeq::SurfaceOfDatum(*datum) : nullptr;
  return own && surface && own != surface &&
         zeq::RelationOfAreas(*surface, *own) == QORZEQAreaRelation::NothingInCommon;
}

// Two targets of one datum in the same place hold no more than one.
bool RepeatsTarget(const Feature& target) {
  const Feature* datum = zeq::DatumOfTarget(target);
  Feature* own = IntactTTRS(zeq::MainSupportOf(target));
  if (!datum || !own || own == zeq::SurfaceOfDatum(*datum)) return false;
  const auto isThere = [&](const Feature* other) {
    Feature* place = other == &target ? nullptr : IntactTTRS(zeq::MainSupportOf(*other));
    return place && zeq::RelationOfAreas(*own, *place) == QORZEQAreaRelation::Covers &&
           zeq::RelationOfAreas(*place, *own) == QORZEQAreaRelation::Covers;
  };
  return std::ranges::any_of(datum->Items(zeq::Targets), isThere);
}

Rules ObjectionsToTarget(const Feature& target) {
  if (LiesOffItsDatum(target)) return {"ZEQRuleTargetPlace"};
  return RepeatsTarget(target) ? Rules{"ZEQRuleTargetsApart"} : Rules();
}

// One face of each seat, or the members as they are.
Features MembersIn(Feature& support) {
  if (support.Get(ttrs::Composite)) return support.Get(TTRSComponents);
  Features seats;
  for (const Features& seat : StretchesOf(RGEsOf(support))) seats.push_back(seat.front());
  return seats;
}

// It measures the first member. The others may have a size of their own.
bool IsOnlySizeOfSome(const Feature& dimension, const Feature& drawing) {
  const auto isSuch = [&](const Feature* other) {
    const Feature* shown = Feature::Of(other->Get(zeq::Drawing), DimensionDrawingType);
    return other != &dimension && shown && MeasureOf(*shown) == MeasureOf(drawing);
  };
  const auto hasOwn = [&](Feature* member) { return std::ranges::any_of(DimensionsHoldingFor(*member), isSuch); };
  return !std::ranges::all_of(MembersIn(*zeq::MainSupportOf(dimension)) | std::views::drop(1), hasOwn);
}

// Bores on one axis are as far off, whatever their sizes, and so are those that lie side by side.
bool AreAsFarOff(Feature& support, const QORMathVector& direction) {
  const std::vector<Shape> shapes = ShapesOf(support);
  return std::ranges::all_of(
      shapes, [&](const Shape& each) { return QORIsNoLength((each.Origin() - shapes.front().Origin()) * direction); });
}

bool TellsOnePlace(const Feature& support, const Feature& drawing) {
  const std::optional<DimensionFigure> figure = FigureOf(drawing);
  return figure && support.Get(ttrs::Composite) &&
         std::ranges::all_of(support.Items(TTRSComponents), [&](Feature* component) {
           return CountSurfacesOf(*component) == 1 || AreAsFarOff(*component, figure->inPlane);
         });
}

// Stated once for several members. They are a pattern only while they are equal.
bool DiffersAmongMembers(const Feature& dimension, const Feature& drawing) {
  constexpr int Patterns = QORRolePattern | QORRolePatternOfRelated | QORRolePatternOfOtherPinHoles;
  const Feature* support = zeq::MainSupportOf(dimension);
  if (!support || (MeasureOf(drawing) == Measure::Distance && TellsOnePlace(*support, drawing))) return false;
  return MeasureOf(drawing) != Measure::Chamfer && !(support->Get(ttrs::Role) & Patterns) &&
         CountSurfacesOf(*support) > EndsOf(drawing).size() && IsOnlySizeOfSome(dimension, drawing);
}

// A wall that was declared a plane has no diameter any more, though it still can be measured.
bool IsDeclaredWithoutThatSize(const Feature& dimension, const Feature& drawing) {
  const Feature* support = zeq::MainSupportOf(dimension);
  const std::optional<Shape> declared = support ? ShapeByNumbers(*support) : std::nullopt;
  return declared && EndsOf(drawing).size() == 1 && !FigureOf(MeasureOf(drawing), {{*declared}});
}

Rules ObjectionsToDimension(const Feature& dimension) {
  const Feature* drawing = Feature::Of(dimension.Get(zeq::Drawing), DimensionDrawingType);
  const auto isLost = [](Feature* support) { return HasLostGeometry(*support); };
  if (!drawing || std::ranges::any_of(dimension.Items(zeq::Supports), isLost)) return {};
  if (!HasSize(*drawing) || IsDeclaredWithoutThatSize(dimension, *drawing)) return {"ZEQRuleDimMeasurable"};
  Rules rules;
  if (IsOfImpossibleThread(dimension, *drawing)) rules.push_back("ZEQRuleThreadOnWall");
  if (DiffersAmongMembers(dimension, *drawing)) rules.push_back("ZEQRuleDimMembers");
  if (HasOtherLimitsElsewhere(dimension)) rules.push_back("ZEQRuleDimOtherLimits");
  return rules;
}

Rules ObjectionsByKind(Feature& annotation) {
  if (annotation.Is(zeq::ToleranceType)) return ObjectionsToTolerance(annotation);
  if (annotation.Is(zeq::NonSemanticGDTType)) return ObjectionsToTypedFrame(annotation);
  if (annotation.Is(zeq::AnyDimensionType)) return ObjectionsToDimension(annotation);
  if (annotation.Is(zeq::ReferenceFrameType)) return ObjectionsToFrame(annotation);
  if (annotation.Is(zeq::DatumType) && HasChangedSurfaces(annotation)) return {"ZEQRuleDatumSurfaces"};
  if (annotation.Is(zeq::TargetType)) return ObjectionsToTarget(annotation);
  if (zeq::OtherMeaningOfFlag(annotation)) return {"ZEQRuleFlagNote"};
  return {};
}

// It has neither a leader nor a place on another annotation, so a reader can't tell what it applies to.
bool PointsAtNothing(const Feature& annotation) {
  const bool needsLeader =
      annotation.Is(zeq::ToleranceType) || annotation.Is(zeq::DatumType) || annotation.Is(zeq::TargetType);
  const Feature* drawing = needsLeader ? annotation.Get(zeq::Drawing) : nullptr;
  return drawing && zeq::MainSupportOf(annotation) && !annotation.HasBlock(zeq::DefaultAnnotationBlock) &&
         drawing->Items(LeadersOf).empty() && !OwnLinkToMaster(*drawing);
}

}  // namespace

bool SuitsItsGeometry(const Feature& tolerance) {
  Feature* support = zeq::MainSupportOf(tolerance);
  return support && !HasLostGeometry(*support) && CanBear(*support, tolerance) && !HasLostDirection(tolerance) &&
         !IsTurnedFromDatum(tolerance);
}

std::vector<const char*> ObjectionsTo(Feature& annotation) {
  Rules rules = ObjectionsByKind(annotation);
  if (PointsAtNothing(annotation)) rules.push_back("ZEQRuleNoLeader");
  return rules;
}

}  // namespace host
