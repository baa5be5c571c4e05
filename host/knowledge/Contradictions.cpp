#include "knowledge/Contradictions.h"

#include <algorithm>
#include <array>
#include <limits>
#include <map>
#include <ranges>
#include <span>

#include "annotation/DefaultSurfaces.h"
#include "annotation/DimensionLimits.h"
#include "annotation/FitClasses.h"
#include "annotation/GeneralTolerances.h"
#include "annotation/Standards.h"
#include "annotation/ToleranceStore.h"
#include "annotation/Tolerances.h"
#include "annotation/Traits.h"
#include "command/Editor.h"
#include "component/Session.h"
#include "component/Text.h"
#include "constructed/OneFeature.h"
#include "drafting/Covering.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLook.h"
#include "drafting/FrameStore.h"
#include "drafting/TextStore.h"
#include "geometry/ProductStore.h"
#include "knowledge/Objections.h"
#include "parameters/ParameterStore.h"
#include "services/PlaceOnSize.h"
#include "ttrs/DerivedTTRS.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

using zeq::Limits;

// Visits the annotations of that type on geometry in common, until the visitor says yes to one.
template <class Visitor>
Feature* FindOn(Feature& support, Scope scope, const LateType& type, Visitor visitor) {
  const bool tellsPlace = &type == &zeq::AnyDimensionType || &type == &zeq::DatumType;
  for (const Feature* holder : tellsPlace ? HoldersAround(support, scope) : HoldersOfSurfacesOf(support, scope))
    for (const Feature::Pointer& pointer : holder->Pointers(zeq::Supports.name))
      if (pointer.from->Is(type) && visitor(*pointer.from)) return pointer.from;
  return nullptr;
}

// The same for those that share its geometry, or find theirs as it does.
template <class Visitor>
Feature* FindAround(const Feature& annotation, Scope scope, const LateType& type, Visitor visitor) {
  for (Feature* support : annotation.Items(zeq::Supports))
    if (Feature* found = IntactTTRS(support) ? FindOn(*support, scope, type, visitor) : nullptr) return found;
  for (Feature* other : zeq::SearchingLike(annotation))
    if (other->Is(type) && visitor(*other)) return other;
  return nullptr;
}

// A product shows the sets of its parts beside its own.
bool AreShownTogether(const Feature* set, const Feature* other) {
  const QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  const QORDocument* shown = editor ? editor->GetDocument() : nullptr;
  return shown && set && other && Shows(*shown, set->Document()) && Shows(*shown, other->Document());
}

// What holds for many surfaces by default gives way to what one of them has of its own. What a part demands of itself
// counts wherever it is shown.
bool CanContradict(const Feature& a, const Feature& b, Scope scope = Scope::Instance) {
  const Feature *set = a.Father(), *other = b.Father();
  return &a != &b && a.HasBlock(zeq::DefaultAnnotationBlock) == b.HasBlock(zeq::DefaultAnnotationBlock) &&
         (set == other || (scope == Scope::Part && AreShownTogether(set, other)));
}

// Another annotation of that type for which the condition holds, on geometry in common; or null.
template <class Condition>
Feature* FindBeside(const Feature& annotation, Scope scope, const LateType& type, Condition condition) {
  return FindAround(annotation, scope, type,
                    [&](const Feature& other) { return CanContradict(other, annotation, scope) && condition(other); });
}

// A report asks each of thousands what others of its type say on the same surfaces.
template <class Value>
class ByValue {
public:
  using Entry = std::pair<Value, Feature*>;
  using Entries = std::vector<Entry>;  // the smallest value first

protected:
  ByValue(Scope scope, const LateType& type, std::optional<Value> (*valueOf)(const Feature&))
      : scope_(scope), type_(type), valueOf_(valueOf) {}

  const Entries& Around(const Feature& annotation) {
    if (std::exchange(clock_, Feature::Clock()) != Feature::Clock()) entries_.clear();
    const Features supports = annotation.Get(zeq::Supports);
    const auto [found, isNew] = entries_.try_emplace({supports, supports.empty() ? &annotation : nullptr});
    Entries& entries = found->second;
    if (!isNew) return entries;
    FindAround(annotation, scope_, type_, [&](Feature& other) {
      if (const std::optional<Value> value = valueOf_(other)) entries.emplace_back(*value, &other);
      return false;
    });
    std::ranges::sort(entries, {}, &Entry::first);
    return entries;
  }
  auto WithValueOf(const Feature& annotation) {
    return std::ranges::equal_range(Around(annotation), valueOf_(annotation).value_or(Value()), {}, &Entry::first);
  }

private:
  const Scope scope_;
  const LateType& type_;
  std::optional<Value> (*const valueOf_)(const Feature&);
  std::uint64_t clock_ = 0;
  std::map<std::pair<Features, const Feature*>, Entries> entries_;
};

std::optional<double> WidthOf(const Feature& tolerance) {
  const double width = RealOf(tolerance.Get(zeq::MainValue.numerical));
  return width > 0 ? std::optional(width) : std::nullopt;
}

class TolerancesByWidth : public ByValue<double> {
public:
  TolerancesByWidth() : ByValue(Scope::Instance, zeq::ToleranceType, &WidthOf) {}

  std::span<const Entry> AsWideAs(const Feature& tolerance) { return WithValueOf(tolerance); }
  std::span<const Entry> FinerThan(const Feature& tolerance) {
    return {Around(tolerance).begin(), WithValueOf(tolerance).begin()};
  }
};

// Further lines tell how the surface is made.
std::optional<std::string> FirstLineOf(const Feature& roughness) {
  const std::string text(zeq::TextOfAnnotation(roughness).Utf8());
  return text.substr(0, text.find('\n'));
}

class RoughnessesByValue : public ByValue<std::string> {
public:
  RoughnessesByValue() : ByValue(Scope::Part, zeq::RoughnessType, &FirstLineOf) {}

  std::array<std::span<const Entry>, 2> BesideValueOf(const Feature& roughness) {
    const Entries& all = Around(roughness);
    const auto same = WithValueOf(roughness);
    return {std::span(all.begin(), same.begin()), std::span(same.end(), all.end())};
  }
};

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

bool HoldsOneSurface(const Feature& tolerance) {
  const Feature* support = zeq::MainSupportOf(tolerance);
  return support && CountSurfacesOf(*support) == 1;
}

// To the same datums, all that hold a feature in its place demand the same, whatever they are called, and so do all
// that hold its direction. Under ASME, two of them are measured otherwise.
int CommonDemandOf(const Feature& tolerance) {
  const int symbol = zeq::CharacteristicOf(tolerance).symbol;
  const bool isFlat = HoldsOneSurface(tolerance) && !tolerance.HasBlock(zeq::DefaultAnnotationBlock) &&
                      zeq::TraitsMeantBy(tolerance) & zeq::Flat;
  switch (symbol) {
    case QORSymbolConcentricity:
    case QORSymbolSymmetry: return zeq::FollowsAsme(tolerance) ? symbol : QORSymbolPosition;
    case QORSymbolPerpendicularity:
    case QORSymbolParallelism: return QORSymbolAngularity;
    case QORSymbolTotalRunOut: return isFlat ? QORSymbolAngularity : symbol;
    case QORSymbolSurfaceProfile:
      if (!isFlat) return symbol;
      return tolerance.Get(zeq::ReferenceFrame) ? QORSymbolPosition : QORSymbolFlatness;
    default: return symbol;
  }
}

// On geometry that has changed, a coaxiality goes on asking for one axis, and a position for the place that there is.
int DemandOf(const Feature& tolerance) {
  const int symbol = zeq::CharacteristicOf(tolerance).symbol, common = CommonDemandOf(tolerance);
  return common != symbol && SuitsItsGeometry(tolerance) ? common : symbol;
}

const Feature* FrameOf(const Feature& tolerance) { return Feature::Of(tolerance.Get(zeq::Drawing), FrameDrawingType); }

FrameLines DemandsOf(const Feature& tolerance) {
  const Feature* frame = FrameOf(tolerance);
  FrameLines lines = frame ? LinesOfFrame(*frame) : FrameLines();
  for (FrameLine& line : lines) line.symbol = DemandOf(tolerance);
  return lines;
}

// " M" or " L", or nothing.
std::string MaterialConditionIn(const std::string& value) {
  return value.ends_with(" M") || value.ends_with(" L") ? value.substr(value.size() - 2) : std::string();
}

// The one line of a frame that holds as it reads: without unit basis or direction, and with no modifier but a material
// condition of the feature.
std::optional<FrameLine> PlainLineOf(const Feature& tolerance) {
  const FrameLines lines = DemandsOf(tolerance);
  if (lines.size() != 1 || lines[0].isTabulated || tolerance.Get(zeq::HasZoneDirection)) return std::nullopt;
  const auto isModified = [](const QORUnicodeString& cell) {
    return cell.Utf8().find_first_of(" /") != std::string::npos;
  };
  std::string value = lines[0].value.Utf8();
  value.resize(value.size() - MaterialConditionIn(value).size());
  const bool isPlain = !isModified(value) && std::ranges::none_of(lines[0].boxes, isModified);
  return isPlain ? std::optional(lines[0]) : std::nullopt;
}

// What keeps a feature in its place also keeps it in its direction, and what does so with a surface limits its form.
bool LimitsToo(int demand, int simpler) {
  const bool isProfile = demand == QORSymbolSurfaceProfile, isTurning = demand == QORSymbolTotalRunOut;
  switch (simpler) {
    case QORSymbolAngularity: return demand == QORSymbolPosition;
    case QORSymbolFlatness: return demand == QORSymbolAngularity || demand == QORSymbolPosition;
    case QORSymbolCircularRunOut: return isTurning || demand == QORSymbolAngularity;
    case QORSymbolCircularity:
      return isProfile || isTurning || demand == QORSymbolCylindricity || demand == QORSymbolCircularRunOut;
    case QORSymbolCylindricity: return isProfile || isTurning;
    default: return false;
  }
}

// A material condition only widens the zone, and that of both by the same amount.
bool IsNoWiderThan(const FrameLine& finer, const FrameLine& coarser) {
  const std::string condition = MaterialConditionIn(finer.value.Utf8());
  return condition.empty() || condition == MaterialConditionIn(coarser.value.Utf8());
}

bool BeginsWith(const Texts& boxes, const Texts& first) {
  return boxes.size() >= first.size() && std::equal(first.begin(), first.end(), boxes.begin());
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

// An area that is marked out on a surface is none of its own.
bool StandOnOneArea(const Feature& a, const Feature& b) { return a.Get(zeq::BearingArea) == b.Get(zeq::BearingArea); }

// Thousands may stand on the same two supports, which are compared once then.
class ComparedSupports {
public:
  bool AreOne(Feature* a, Feature* b) {
    if (std::exchange(clock_, Feature::Clock()) != Feature::Clock()) areOne_.clear();
    const auto [found, isNew] = areOne_.try_emplace({a, b});
    if (isNew) found->second = AreOneFeature(a, b);
    return found->second;
  }

private:
  std::uint64_t clock_ = 0;
  std::map<std::pair<const Feature*, const Feature*>, bool> areOne_;
};

bool StandOnOneFeature(const Feature& a, const Feature& b) {
  return StandOnOneArea(a, b) &&
         (zeq::SearchAlike(a, b) || InSession<ComparedSupports>().AreOne(GeometryHeldBy(a), GeometryHeldBy(b)));
}

// Of a slot, the tolerance may hold only the width.
bool HoldsAllOf(const Feature& other, const Feature& tolerance) {
  return StandOnOneFeature(other, tolerance) || IsWidthOf(GeometryHeldBy(tolerance), GeometryHeldBy(other));
}

bool HaveSurfaceInCommon(const Feature& a, const Feature& b, Scope scope) {
  const auto isOfBoth = [&](Feature* support) {
    return std::ranges::any_of(b.Items(zeq::Supports),
                               [&](Feature* other) { return ShareSurface(support, other, scope); });
  };
  return StandOnOneArea(a, b) && (zeq::SearchAlike(a, b) || std::ranges::any_of(a.Items(zeq::Supports), isOfBoth));
}

bool DemandTheSame(const Feature& a, const Feature& b) {
  const Feature *first = FrameOf(a), *second = FrameOf(b);
  return first && second && DemandsOf(a) == DemandsOf(b) && first->Get(TextAboveFrame) == second->Get(TextAboveFrame) &&
         first->Get(TextBelowFrame) == second->Get(TextBelowFrame);
}

bool AreOneTolerance(const Feature& a, const Feature& b) {
  return CanContradict(a, b) && DemandTheSame(a, b) && zeq::ZoneKindOf(a) == zeq::ZoneKindOf(b) &&
         a.Get(zeq::ZoneDirection) == b.Get(zeq::ZoneDirection) && StandOnOneFeature(a, b);
}

// Such as "Ra" in "Ra 0.8".
std::string ParameterIn(const std::string& value) { return value.substr(0, value.find_first_of("0123456789")); }

// Through other targets, one surface makes another datum.
bool AreOneDatum(const Feature& a, const Feature& b) {
  return a.Items(zeq::Targets).empty() && b.Items(zeq::Targets).empty() &&
         (StandOnOneFeature(a, b) ||
          (StandOnOneArea(a, b) && HaveOnePlace(zeq::MainSupportOf(a), zeq::MainSupportOf(b))));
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

bool IsOutdone(const Feature& tolerance) {
  const std::optional<FrameLine> own = PlainLineOf(tolerance);
  if (!own) return false;
  const bool canBeHeldToo = !own->boxes.empty() || HoldsOneSurface(tolerance);
  const auto outdoes = [&](const Feature& other) {
    const std::optional<FrameLine> line = PlainLineOf(other);
    if (!line || !IsNoWiderThan(*line, *own) || zeq::ZoneKindOf(other) != zeq::ZoneKindOf(tolerance)) return false;
    const bool isSame = line->symbol == own->symbol && line->boxes == own->boxes;
    const bool holdsToo = canBeHeldToo && LimitsToo(line->symbol, own->symbol) && BeginsWith(line->boxes, own->boxes);
    return (isSame || holdsToo) && HoldsAllOf(other, tolerance);
  };
  return std::ranges::any_of(InSession<TolerancesByWidth>().FinerThan(tolerance), [&](const auto& finer) {
    return CanContradict(*finer.second, tolerance) && outdoes(*finer.second);
  });
}

bool HasOtherRoughness(const Feature& roughness) {
  if (!roughness.Is(zeq::RoughnessType)) return false;
  const std::string parameter = ParameterIn(*FirstLineOf(roughness));
  return std::ranges::any_of(
      InSession<RoughnessesByValue>().BesideValueOf(roughness) | std::views::join, [&](const auto& other) {
        return CanContradict(*other.second, roughness, Scope::Part) && ParameterIn(other.first) == parameter &&
               HaveSurfaceInCommon(roughness, *other.second, Scope::Part);
      });
}

bool IsSaidTwice(const Feature& annotation) {
  // What holds for all surfaces by default takes no harm from its like.
  if (annotation.HasBlock(zeq::DefaultAnnotationBlock) && annotation.Get(zeq::Automatic)) return false;
  // An exact size demands nothing by itself.
  if (annotation.Is(zeq::AnyDimensionType) && !annotation.Is(zeq::BasicDimensionType))
    return FindBeside(annotation, Scope::Instance, zeq::AnyDimensionType,
                      [&](const Feature& other) { return IsSizeSaidBy(other, annotation); });
  if (annotation.Is(zeq::DatumType))
    return FindBeside(annotation, Scope::Instance, zeq::DatumType, std::bind_front(AreOneDatum, std::cref(annotation)));
  if (annotation.Is(zeq::RoughnessType))
    return FindBeside(annotation, Scope::Instance, zeq::RoughnessType, [&](const Feature& other) {
      return zeq::TextOfAnnotation(annotation) == zeq::TextOfAnnotation(other) &&
             HaveSurfaceInCommon(annotation, other, Scope::Instance);
    });

  return annotation.Is(zeq::ToleranceType) &&
         std::ranges::any_of(InSession<TolerancesByWidth>().AsWideAs(annotation),
                             [&](const auto& other) { return AreOneTolerance(*other.second, annotation); });
}

}  // namespace host
