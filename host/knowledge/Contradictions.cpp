/*
 * Tells whether other annotations on the same geometry make one redundant or disagree with it.
 * Tolerances and roughnesses are gathered once per set of supports into lists sorted by value,
 * which stay in the session until Feature::Clock() moves, so a question walks only the finer,
 * equal or different stretch. What that stretch offers must pass CanContradict and then agree in
 * geometry and, for tolerances, in frame and zone. Symbols that ask the same are first reduced to
 * one common demand. For repeated datums and roughnesses, IsSaidTwice searches with FindBeside
 * instead.
 */
#include "knowledge/Contradictions.h"

#include <algorithm>
#include <array>
#include <map>
#include <ranges>
#include <span>

#include "annotation/DefaultSurfaces.h"
#include "annotation/GeneralTolerances.h"
#include "annotation/Standards.h"
#include "annotation/ToleranceStore.h"
#include "annotation/Tolerances.h"
#include "annotation/Traits.h"
#include "component/Session.h"
#include "component/Text.h"
#include "constructed/OneFeature.h"
#include "drafting/FrameStore.h"
#include "drafting/TextStore.h"
#include "knowledge/FindBeside.h"
#include "knowledge/Objections.h"
#include "knowledge/OtherSizes.h"
#include "parameters/ParameterStore.h"
#include "services/PlaceOnSize.h"
#include "ttrs/DerivedTTRS.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// A report asks each of thousands what others of its type say on the same surfaces.
template <class Value>
class ByValue {
public:
  using Entry = std::pair<Value, Feature*>;
  using Entries = std::vector<Entry>;  // the smallest value first

protected:
  // The type is held by reference and must outlive this object.
  ByValue(Scope scope, const LateType& type, std::optional<Value> (*valueOf)(const Feature&))
      : scope_(scope), type_(type), valueOf_(valueOf) {}

  // Annotations with equal supports share one list, whichever asked first, so callers still have
  // to test each pair. Without supports, the annotation itself becomes part of the key; otherwise
  // all such annotations would share the neighbours of the first.
  const Entries& Around(const Feature& annotation) {
    // One moved clock drops every list, because supports, values and neighbours may all have
    // changed.
    if (std::exchange(clock_, Feature::Clock()) != Feature::Clock()) entries_.clear();
    const Features supports = annotation.Get(zeq::Supports);
    const auto [found, isNew] = entries_.try_emplace({supports, supports.empty() ? &annotation : nullptr});
    Entries& entries = found->second;
    if (!isNew) return entries;
    // The callback returns false even after a hit, because the list needs all neighbours and not
    // just the first. Those without a value are left out.
    FindAround(annotation, scope_, type_, [&](Feature& other) {
      if (const std::optional<Value> value = valueOf_(other)) entries.emplace_back(*value, &other);
      return false;
    });
    std::ranges::sort(entries, {}, &Entry::first);
    return entries;
  }
  // The binary search relies on the order made in Around. An annotation without a value is looked
  // up as Value(), which for widths is 0 and finds nothing, since only positive widths are listed.
  auto WithValueOf(const Feature& annotation) {
    return std::ranges::equal_range(Around(annotation), valueOf_(annotation).value_or(Value()), {}, &Entry::first);
  }

private:
  const Scope scope_;
  const LateType& type_;
  std::optional<Value> (*const valueOf_)(const Feature&);
  std::uint64_t clock_ = 0;
  // Adding a key moves no other entry, so spans handed out stay valid until the next clear.
  // Nothing that moves the clock and asks again may happen while one is walked.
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
  // Strictly finer ones only. Of the widths 0.05, 0.1, 0.1 and 0.2, a tolerance of 0.1 gets 0.05
  // here and the two of 0.1 from AsWideAs.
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

  // The values are text, so before and after mean alphabetical order and not smoother or rougher.
  // Both stretches are needed to cover every other value.
  std::array<std::span<const Entry>, 2> BesideValueOf(const Feature& roughness) {
    const Entries& all = Around(roughness);
    const auto same = WithValueOf(roughness);
    return {std::span(all.begin(), same.begin()), std::span(same.end(), all.end())};
  }
};

bool HoldsOneSurface(const Feature& tolerance) {
  const Feature* support = zeq::MainSupportOf(tolerance);
  return support && CountSurfacesOf(*support) == 1;
}

// To the same datums, all that hold a feature in its place demand the same, whatever they are called, and so do all
// that hold its direction. Under ASME, two of them are measured otherwise.
int CommonDemandOf(const Feature& tolerance) {
  const int symbol = zeq::CharacteristicOf(tolerance).symbol;
  // A default tolerance never counts as flat here, nor does one on several surfaces, so its
  // run-out or surface profile keeps its own symbol.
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
      // With a reference frame the flat profile also holds the place of the surface; without one
      // only its form is left.
      return tolerance.Get(zeq::ReferenceFrame) ? QORSymbolPosition : QORSymbolFlatness;
    default: return symbol;
  }
}

// On geometry that has changed, a coaxiality goes on asking for one axis, and a position for the place that there is.
int DemandOf(const Feature& tolerance) {
  const int symbol = zeq::CharacteristicOf(tolerance).symbol, common = CommonDemandOf(tolerance);
  // The geometry is checked only where the common demand differs from the symbol, as otherwise
  // both answers are the same.
  return common != symbol && SuitsItsGeometry(tolerance) ? common : symbol;
}

const Feature* FrameOf(const Feature& tolerance) { return Feature::Of(tolerance.Get(zeq::Drawing), FrameDrawingType); }

FrameLines DemandsOf(const Feature& tolerance) {
  const Feature* frame = FrameOf(tolerance);
  FrameLines lines = frame ? LinesOfFrame(*frame) : FrameLines();
  // The symbol is replaced in a copy of the lines, so that comparing two frames compares what they
  // demand. A symmetry and a position with equal cells can thus come out equal.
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
  // The condition is cut off only for the test. "0.1 M" leaves "0.1", which is plain, while a
  // space or slash that remains marks another modifier. The line returned keeps its condition for
  // IsNoWiderThan.
  std::string value = lines[0].value.Utf8();
  value.resize(value.size() - MaterialConditionIn(value).size());
  const bool isPlain = !isModified(value) && std::ranges::none_of(lines[0].boxes, isModified);
  return isPlain ? std::optional(lines[0]) : std::nullopt;
}

// What keeps a feature in its place also keeps it in its direction, and what does so with a surface limits its form.
bool LimitsToo(int demand, int simpler) {
  // Both arguments are symbols as DemandOf gives them, so parallelism, for one, may arrive as
  // angularity. The cases aren't chained: flatness has to name position as well as angularity.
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
  // "0.05 M" doesn't outdo "0.1", since its zone may grow past 0.1, but it does outdo "0.1 M". A
  // plain "0.05" outdoes either.
  const std::string condition = MaterialConditionIn(finer.value.Utf8());
  return condition.empty() || condition == MaterialConditionIn(coarser.value.Utf8());
}

// Further datums only add to what is held, so A, B, C covers A, B, but not B, A. An empty list is
// covered by any.
bool BeginsWith(const Texts& boxes, const Texts& first) {
  return boxes.size() >= first.size() && std::equal(first.begin(), first.end(), boxes.begin());
}

// An area that is marked out on a surface is none of its own.
bool StandOnOneArea(const Feature& a, const Feature& b) { return a.Get(zeq::BearingArea) == b.Get(zeq::BearingArea); }

// Thousands may stand on the same two supports, which are compared once then.
template <bool (*Compare)(Feature*, Feature*, Scope)>
class ComparedSupports {
public:
  bool Agree(Feature* a, Feature* b) {
    if (std::exchange(clock_, Feature::Clock()) != Feature::Clock()) agree_.clear();
    // The key keeps the order of the pair, so asking the other way round compares anew.
    const auto [found, isNew] = agree_.try_emplace({a, b});
    if (isNew) found->second = Compare(a, b, Scope::Instance);
    return found->second;
  }

private:
  std::uint64_t clock_ = 0;
  std::map<std::pair<const Feature*, const Feature*>, bool> agree_;
};
using OneFeature = ComparedSupports<&AreOneFeature>;
using OnePlace = ComparedSupports<&HaveOnePlace>;

bool StandOnOneFeature(const Feature& a, const Feature& b) {
  return StandOnOneArea(a, b) &&
         (zeq::SearchAlike(a, b) || InSession<OneFeature>().Agree(GeometryHeldBy(a), GeometryHeldBy(b)));
}

// Of a slot, the tolerance may hold only the width.
bool HoldsAllOf(const Feature& other, const Feature& tolerance) {
  // The order of arguments matters: the other may hold more than the tolerance, never less.
  return StandOnOneFeature(other, tolerance) || IsWidthOf(GeometryHeldBy(tolerance), GeometryHeldBy(other));
}

// One shared surface is enough here, whereas StandOnOneFeature asks for the whole feature.
bool HaveSurfaceInCommon(const Feature& a, const Feature& b, Scope scope) {
  const auto isOfBoth = [&](Feature* support) {
    return std::ranges::any_of(b.Items(zeq::Supports),
                               [&](Feature* other) { return ShareSurface(support, other, scope); });
  };
  return StandOnOneArea(a, b) && (zeq::SearchAlike(a, b) || std::ranges::any_of(a.Items(zeq::Supports), isOfBoth));
}

bool DemandTheSame(const Feature& a, const Feature& b) {
  const Feature *first = FrameOf(a), *second = FrameOf(b);
  // Both frames must exist, or two tolerances without one would agree through their empty lines.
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
          (StandOnOneArea(a, b) && InSession<OnePlace>().Agree(zeq::MainSupportOf(a), zeq::MainSupportOf(b))));
}

}  // namespace

bool IsOutdone(const Feature& tolerance) {
  const std::optional<FrameLine> own = PlainLineOf(tolerance);
  if (!own) return false;
  // With no datum and several surfaces, a stricter kind of symbol proves nothing about this one,
  // so only the same symbol with the same cells can outdo it.
  const bool canBeHeldToo = !own->boxes.empty() || HoldsOneSurface(tolerance);
  const auto outdoes = [&](const Feature& other) {
    const std::optional<FrameLine> line = PlainLineOf(other);
    if (!line || !IsNoWiderThan(*line, *own) || zeq::ZoneKindOf(other) != zeq::ZoneKindOf(tolerance)) return false;
    const bool isSame = line->symbol == own->symbol && line->boxes == own->boxes;
    // An angularity of 0.1 to A is outdone by a position of 0.05 to A, B: position limits
    // angularity, and the cells A, B begin with A.
    const bool holdsToo = canBeHeldToo && LimitsToo(line->symbol, own->symbol) && BeginsWith(line->boxes, own->boxes);
    return (isSame || holdsToo) && HoldsAllOf(other, tolerance);
  };
  return std::ranges::any_of(InSession<TolerancesByWidth>().FinerThan(tolerance), [&](const auto& finer) {
    return CanContradict(*finer.second, tolerance) && outdoes(*finer.second);
  });
}

bool HasOtherRoughness(const Feature& roughness) {
  if (!roughness.Is(zeq::RoughnessType)) return false;
  // FirstLineOf returns text for every roughness, if only an empty one, so it can be dereferenced.
  const std::string parameter = ParameterIn(*FirstLineOf(roughness));
  return std::ranges::any_of(
      InSession<RoughnessesByValue>().BesideValueOf(roughness) | std::views::join, [&](const auto& other) {
        // Different parameters don't disagree: "Ra 0.8" stands beside "Rz 6.3", but not beside "Ra
        // 1.6" on a common surface.
        return CanContradict(*other.second, roughness, Scope::Part) && ParameterIn(other.first) == parameter &&
               HaveSurfaceInCommon(roughness, *other.second, Scope::Part);
      });
}

bool IsSaidTwice(const Feature& annotation) {
  // What holds for all surfaces by default takes no harm from its like.
  if (annotation.HasBlock(zeq::DefaultAnnotationBlock) && annotation.Get(zeq::Automatic)) return false;
  if (annotation.Is(zeq::AnyDimensionType)) return IsSizeSaidTwice(annotation);
  if (annotation.Is(zeq::DatumType))
    return FindBeside(annotation, Scope::Instance, zeq::DatumType, std::bind_front(AreOneDatum, std::cref(annotation)));
  if (annotation.Is(zeq::RoughnessType))
    return FindBeside(annotation, Scope::Instance, zeq::RoughnessType, [&](const Feature& other) {
      return zeq::TextOfAnnotation(annotation) == zeq::TextOfAnnotation(other) &&
             HaveSurfaceInCommon(annotation, other, Scope::Instance);
    });

  // Equal width is required first, which leaves finer ones to IsOutdone. A tolerance without a
  // width is never said twice.
  return annotation.Is(zeq::ToleranceType) &&
         std::ranges::any_of(InSession<TolerancesByWidth>().AsWideAs(annotation),
                             [&](const auto& other) { return AreOneTolerance(*other.second, annotation); });
}

}  // namespace host
