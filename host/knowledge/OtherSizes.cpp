#include "knowledge/OtherSizes.h"

#include <algorithm>
#include <functional>
#include <limits>

#include "annotation/DimensionLimits.h"
#include "annotation/DimensionStore.h"
#include "annotation/FitClasses.h"
#include "component/Text.h"
#include "constructed/OneFeature.h"
#include "drafting/Covering.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLook.h"
#include "knowledge/FindBeside.h"
#include "parameters/ParameterStore.h"
#include "ttrs/DerivedTTRS.h"

namespace host {
namespace {

using zeq::Limits;

// Deviations from the nominal size; infinite on the side that is left open. Nothing for a size without limits. However
// they were stated, the drawing writes them out, and some dimensions know no more than that.
std::optional<Limits> LimitsInForce(const Feature& dimension) {
  constexpr double Open = std::numeric_limits<double>::infinity();
  const Feature& drawing = *dimension.Get(zeq::Drawing);
  const double size = MeasuredValueOf(drawing);
  if (const std::optional<SingleLimit> limit = SingleLimitIn(drawing))
    return limit->isMaximum ? Limits{limit->size - size, -Open} : Limits{Open, limit->size - size};
  if (drawing.Get(dim::ToleranceName) == QORIDrwDimTolerance::NumericalName)
    return Limits{drawing.Get(dim::UpperTolerance), drawing.Get(dim::LowerTolerance)};
  return zeq::LimitsOfFitClass(Trimmed(drawing.Get(dim::ToleranceText).Utf8()), size);
}

bool IsForInformation(const Feature& dimension) { return dimension.Get(zeq::ValueType) == QORZEQInformationOnly; }

// A size without limits of its own has those that the drawing gives to all such sizes.
bool IsUnderGeneralTolerance(const Feature& dimension) {
  const int type = dimension.Get(zeq::ValueType);
  return type == QORZEQGeneralTolerance || (type == QORZEQNumericalLimits && !LimitsInForce(dimension));
}

// Neither is compared while it isn't drawn.
bool AreLimitedOtherwise(const Feature& a, const Feature& b) {
  if (!a.Get(zeq::Drawing) || !b.Get(zeq::Drawing) || IsForInformation(a) || IsForInformation(b)) return false;
  if (a.Is(zeq::BasicDimensionType) != b.Is(zeq::BasicDimensionType)) return true;
  if (a.Get(zeq::ValueType) == QORZEQThreadClass && b.Get(zeq::ValueType) == QORZEQThreadClass) {
    const QORUnicodeString first = TextOf(a.Get(zeq::TabulatedValue)), second = TextOf(b.Get(zeq::TabulatedValue));
    return !first.IsEmpty() && !second.IsEmpty() && first != second;
  }
  const std::optional<Limits> first = LimitsInForce(a), second = LimitsInForce(b);
  if (!first || !second) return (first || second) && IsUnderGeneralTolerance(a) != IsUnderGeneralTolerance(b);
  const auto areOther = [&](double one, double other) {
    const double apart = ScaleOfSize(*a.Get(zeq::Drawing)) * one - ScaleOfSize(*b.Get(zeq::Drawing)) * other;
    return std::isfinite(apart) && std::abs(apart) > QORFunctionEpsg();
  };
  return areOther(first->upper, second->upper) || areOther(first->lower, second->lower);
}

// Equal bores on one axis do: their support has no members, but holds each of them.
bool IsOnOneSurface(Feature* support) { return RoleOf(support) == QORRoleSupport; }

bool IsDistance(const Feature& dimension) {
  const Feature* drawing = Feature::Of(dimension.Get(zeq::Drawing), DimensionDrawingType);
  return drawing && MeasureOf(*drawing) == Measure::Distance;
}

// A pattern shares its size with each of its members, but a distance between two of them is that of both together.
Features SizedAlike(Feature* support, const Feature& dimension) {
  const bool isBetween =
      support && IsDistance(dimension) && CountSurfacesOf(*support) == EndsOf(*dimension.Get(zeq::Drawing)).size();
  return isBetween ? Features{support} : AlikeMembersOf(support);
}

// Distances are alike where their ends lie at one place, other sizes only on one feature.
bool AreSizedAsOne(const Feature& dimension, Feature* one, Feature* other, Scope scope = Scope::Instance) {
  return IsDistance(dimension) ? HaveOnePlace(one, other, scope) : AreOneFeature(one, other, scope);
}

// A part has one set of sizes, wherever it stands.
bool ShareMember(const Feature& a, const Feature& b, Scope scope) {
  const auto areAlike = [&](Feature* one, Feature* other) {
    if (one == other) return true;
    if (IsOnOneSurface(one) && IsOnOneSurface(other)) return ShareSurface(one, other, scope);
    return AreSizedAsOne(a, one, other, scope);
  };
  const Features first = SizedAlike(zeq::MainSupportOf(a), a), second = SizedAlike(zeq::MainSupportOf(b), b);
  return std::ranges::any_of(first,
                             [&](Feature* one) { return std::ranges::any_of(second, std::bind_front(areAlike, one)); });
}

// With all that it consists of.
bool HoldsFor(Feature* support, const Feature& dimension) {
  const Features sized = SizedAlike(zeq::MainSupportOf(dimension), dimension);
  return std::ranges::all_of(SizedAlike(support, dimension), [&](Feature* member) {
    return std::ranges::any_of(sized, [&](Feature* each) {
      return IsOnOneSurface(each) ? LiesWithin(member, each) : AreSizedAsOne(dimension, member, each);
    });
  });
}

// Be it between faces or between their edges.
bool AreTakenAtEdges(const Feature& a, const Feature& b, Scope scope) {
  const auto isAtEdge = [](Feature* support) { return support && HoldsEdge(*support); };
  if (!isAtEdge(zeq::MainSupportOf(a)) && !isAtEdge(zeq::MainSupportOf(b))) return false;
  const auto figureOf = [](const Feature& each) { return FigureOf(*each.Get(zeq::Drawing)); };
  const std::optional<DimensionFigure> first = figureOf(a), second = figureOf(b);
  return first && second && !first->vertex && !second->vertex &&
         AreOneAtEdges({zeq::MainSupportOf(a), first->to - first->from},
                       {zeq::MainSupportOf(b), second->to - second->from}, scope);
}

bool AreOfOneSize(const Feature& a, const Feature& b, Scope scope = Scope::Part) {
  const Feature *first = Feature::Of(a.Get(zeq::Drawing), DimensionDrawingType),
                *second = Feature::Of(b.Get(zeq::Drawing), DimensionDrawingType);
  return first && second && ShowOneSize(*first, *second) && (ShareMember(a, b, scope) || AreTakenAtEdges(a, b, scope));
}

bool IsExactBesidePlain(const Feature& a, const Feature& b) {
  return a.Is(zeq::BasicDimensionType) != b.Is(zeq::BasicDimensionType) && !LimitsInForce(a) && !LimitsInForce(b);
}

// It only tells the size, with neither limits nor brackets. Not every dimension knows more than its drawing shows.
bool DemandsNothing(const Feature& dimension) {
  const Feature& drawing = *dimension.Get(zeq::Drawing);
  return drawing.Get(dim::ToleranceName).IsEmpty() && !drawing.Get(dim::Auxiliary) &&
         !dimension.Get(zeq::EnvelopeCondition);
}

// As in "12 x 30°". The other dimension may show the sector beside that.
bool IsAngleOfChamfer(const Feature& angle, const Feature& chamfer) {
  const Feature *shown = Feature::Of(angle.Get(zeq::Drawing), DimensionDrawingType),
                *whole = Feature::Of(chamfer.Get(zeq::Drawing), DimensionDrawingType);
  if (!shown || !whole || MeasureOf(*shown) != Measure::Angle || MeasureOf(*whole) != Measure::Chamfer ||
      whole->Get(dim::ChamferForm) != QORDrwChfDistanceAndAngle)
    return false;
  const std::optional<DimensionFigure> figure = FigureOf(*whole);
  return figure && std::abs(std::sin(MeasuredValueOf(*shown)) - std::sin(figure->slope)) < QORFunctionEpsg() &&
         LiesWithin(zeq::MainSupportOf(angle), zeq::MainSupportOf(chamfer));
}

// What is stated for a pattern holds for each member, but not the other way round.
bool IsSizeSaidBy(const Feature& other, const Feature& dimension) {
  if (IsForInformation(dimension) || IsForInformation(other)) return false;
  if (IsAngleOfChamfer(dimension, other)) return !LimitsInForce(dimension);
  const auto isOfThread = [](const Feature& each) { return each.Get(zeq::ValueType) == QORZEQThreadClass; };
  return isOfThread(dimension) == isOfThread(other) && !AreLimitedOtherwise(dimension, other) &&
         AreOfOneSize(dimension, other) &&
         (HoldsFor(zeq::MainSupportOf(dimension), other) || AreTakenAtEdges(dimension, other, Scope::Instance));
}

}  // namespace

bool HasOtherLimitsElsewhere(const Feature& dimension) {
  const auto isOther = [&](const Feature& other) {
    if (!AreLimitedOtherwise(dimension, other) || !AreOfOneSize(dimension, other)) return false;
    // A size becomes exact for a tolerance in one instance. Another one may show it without limits.
    return !IsExactBesidePlain(dimension, other) || AreOfOneSize(dimension, other, Scope::Instance);
  };
  return dimension.Is(zeq::AnyDimensionType) && FindBeside(dimension, Scope::Part, zeq::AnyDimensionType, isOther);
}

Feature* DimensionLimiting(const Feature& dimension) {
  return FindBeside(dimension, Scope::Part, zeq::AnyDimensionType,
                    [&](const Feature& other) { return AreOfOneSize(dimension, other) && LimitsInForce(other); });
}

Feature* SameDimension(const Feature& dimension, const LateType& type) {
  return FindBeside(dimension, Scope::Instance, type, [&](const Feature& other) {
    return AreOfOneSize(dimension, other) && DemandsNothing(other) &&
           AreOneFeature(zeq::MainSupportOf(dimension), zeq::MainSupportOf(other));
  });
}

Features ThoseReadingLike(const Feature& dimension) {
  const Feature& drawing = *dimension.Get(zeq::Drawing);
  Features found;
  for (const Feature* other : DimensionsIn(*drawing.Father())) {
    if (other == &drawing || !ReadAlike(drawing, *other)) continue;
    Feature* shown = ShownBy(*other);
    if (shown && !shown->PointedAtBy(zeq::BasicDimensions).empty() && DemandsNothing(*shown)) found.push_back(shown);
  }
  return found;
}

Features DimensionsHoldingFor(Feature& support) {
  Features found;
  FindOn(support, Scope::Instance, zeq::AnyDimensionType, [&](Feature& dimension) {
    if (dimension.Father() && !std::ranges::count(found, &dimension) && HoldsFor(&support, dimension))
      found.push_back(&dimension);
    return false;
  });
  return found;
}

bool IsSizeSaidTwice(const Feature& dimension) {
  // An exact size demands nothing by itself.
  return !dimension.Is(zeq::BasicDimensionType) &&
         FindBeside(dimension, Scope::Instance, zeq::AnyDimensionType,
                    [&](const Feature& other) { return IsSizeSaidBy(other, dimension); });
}

}  // namespace host
