/*
 * Derives from the geometry of a TTRS the other things it can be toleranced as: holes, slots,
 * tabs, patterns and supports, and counts what a pattern still has. The way leads from RGE to
 * surfaces, from surfaces to pairs, and from pairs to holes or patterns, and the classification of
 * the composed TTRS confirms the result. As composing may create TTRS on the way, the searches run
 * in attempts that undo this on failure. WidthOfHole depends on the order in which HoleOf puts the
 * components.
 */
#include "ttrs/DerivedTTRS.h"

#include <algorithm>
#include <map>
#include <ranges>
#include <set>

#include "geometry/ProductStore.h"
#include "geometry/SolidStore.h"
#include "geometry/UserFeatureStore.h"
#include "model/Attempt.h"
#include "ttrs/CreationServices.h"
#include "ttrs/RGEStore.h"
#include "ttrs/SeenFace.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// What `make` has made goes again when it answers null.
template <class Make>
Feature* AllOrNothing(Make make) {
  // Opened before anything is made, so that it covers all that `make` does. Attempts are nested
  // where several tries follow each other.
  QORAttempt attempt;
  Feature* made = make();
  attempt.KeepIf(OkIf(made));
  return made;
}

// An empty list gives null, so the failure of InPairs or HolesOf passes through without a test of
// its own.
Feature* Composed(const Features& members, QORTTRSKind kind = QORKindDerived) {
  return members.empty() || !members.front() ? nullptr : FindOrMakeTTRS(*members.front()->Document(), members, kind);
}

// The TTRS that the user gets by picking both elements.
Feature* PairOf(Feature& a, Feature& b) {
  // Joins the RGE and not the two TTRS, so that a pair the user has picked before is found again.
  Features rges = RGEsOf(a);
  std::ranges::copy(RGEsOf(b), std::back_inserter(rges));
  return Composed(rges, QORKindUserSurface);
}

Feature* IfRole(Feature* ttrs, QORTTRSRole role) { return ttrs && ttrs->Get(ttrs::Role) == role ? ttrs : nullptr; }

struct Surface {
  Feature* ttrs;
  Shape shape;
};
using Surfaces = std::vector<Surface>;

Surfaces SurfacesOf(const Features& rges) {
  Surfaces surfaces;
  // RGE on a common surface become one entry, represented by the shape of its first piece.
  for (const Features& surface : BySurface(rges))
    surfaces.push_back({Composed(surface, QORKindUserSurface), Referent::Of(*surface.front()).Shapes().front()});
  return surfaces;
}

// Above 0 across a slot, below across a tab. Nothing for what are no facing planes.
std::optional<double> GapBetween(const Shape& a, const Shape& b) {
  if (!a.Is(Shape::Kind::Plane) || !b.Is(Shape::Kind::Plane) || !AreFacing(a, b)) return std::nullopt;
  return a.frame.DepthOf(b.Origin());
}

// Pairs each surface with the nearest one that fits it. No pairs when one surface stays alone.
template <class Fit>
Features InPairs(Surfaces surfaces, Fit fit) {
  Features pairs;
  while (!surfaces.empty()) {
    const Surface first = surfaces.front();
    surfaces.erase(surfaces.begin());
    // False sorts before true, so those that fit come first, and among them the nearest centre
    // wins.
    const auto partner = std::ranges::min_element(surfaces, {}, [&](const Surface& each) {
      return std::pair(!fit(first.shape, each.shape), each.shape.Centre().DistanceTo(first.shape.Centre()));
    });
    // With an odd number of surfaces the last one finds an empty list, and the pairs made so far
    // are given up.
    if (partner == surfaces.end() || !fit(first.shape, partner->shape)) return {};
    pairs.push_back(PairOf(*first.ttrs, *partner->ttrs));
    surfaces.erase(partner);
  }
  return pairs;
}

Feature* TabsOrSlotsOf(const Surfaces& planes) {
  // Each try has an attempt of its own, so that the pairs of a wrong width are gone before the
  // next width is tried.
  const auto patternOf = [&](auto fit) {
    return AllOrNothing([&] { return IfRole(Composed(InPairs(planes, fit)), QORRolePatternOfRelated); });
  };
  std::vector<double> gaps;
  // The right width must occur at the first plane, so its gaps to the others are all the
  // candidates. For slots with walls at 0, 10, 30 and 40, the first wall faces those at 10 and 40.
  for (const Surface& other : planes)
    if (const auto gap = GapBetween(planes.front().shape, other.shape)) gaps.push_back(*gap);
  // The smallest comes first: in that example 10 pairs 0 with 10 and 30 with 40, and 40 is never
  // tried.
  std::ranges::sort(gaps, {}, [](double gap) { return std::abs(gap); });
  for (const double gap : gaps)
    if (Feature* pattern = patternOf([&](const Shape& a, const Shape& b) {
          // The sign is kept in the comparison, so a tab of -10 isn't paired among slots of 10.
          return GapBetween(a, b) && std::abs(*GapBetween(a, b) - gap) <= QORGetDefaultTolerance().distance;
        }))
      return pattern;
  // When no common width is found, pairs at an angle are left. Right angles are excluded, as the
  // neighbouring walls of a slot or a box would fit too.
  return patternOf([](const Shape& a, const Shape& b) { return !AreParallel(a, b) && !AreOrthogonal(a, b); });
}

// The sides that are there, as faces of their part.
Features SidesOf(Feature& width) {
  Features sides;
  for (const Feature* rge : RGEsOf(width))
    if (const Referent referent = Referent::Of(*rge); !referent.IsLost()) sides.push_back(referent.elements.front());
  return sides;
}

bool AreOpen(const Features& sides) {
  return std::ranges::any_of(sides, [](const Feature* side) {
    // Null and elements other than faces don't make a width open.
    return side && side->Is(FaceType) && !ShownByPart(*side, side->Get(element::Geometry));
  });
}

// The round ends come before the sides, the round corners after both widths; of two widths the narrower comes first,
// unless it is open.
Feature* HoleOf(const Features& rges) {
  Surfaces planes = SurfacesOf(rges);
  Features rounds;
  for (const Surface& each : planes)
    if (each.shape.Is(Shape::Kind::Cylinder)) std::ranges::copy(RGEsOf(*each.ttrs), std::back_inserter(rounds));
  std::erase_if(planes, [](const Surface& each) { return each.shape.Is(Shape::Kind::Cylinder); });
  // A surface that is neither plane nor cylinder fits nothing here, so no widths come out and
  // there is no hole.
  Features widths = InPairs(planes, [](const Shape& a, const Shape& b) { return GapBetween(a, b).has_value(); });
  std::ranges::stable_sort(widths, {}, [](Feature* each) {
    const std::vector<Shape> shapes = ShapesOf(*each);
    // Closed widths of 30 and 10 come out as 10, 30; if the one of 10 is open, as 30, 10.
    return std::pair(AreOpen(SidesOf(*each)), Distance(shapes.front(), shapes.back()).value_or(0));
  });
  // With a single width the rounds are the ends of a slot and go in front. WidthOfHole counts on
  // this order.
  if (!rounds.empty())
    widths.insert(widths.size() == 1 ? widths.begin() : widths.end(), Composed(rounds, QORKindUserSurface));
  Feature* hole = widths.size() > 1 ? Composed(widths) : nullptr;
  // Two widths alone don't make a hole: the classification has to agree that they cross and belong
  // together.
  return hole && HasTwoWidths(hole->Get(ttrs::Canonicity)) ? hole : nullptr;
}

// The sides of the slot that the RGE is one of; else the RGE itself.
Features AllSidesWith(Feature& rge) {
  const Referent referent = Referent::Of(rge);
  Feature* face = referent.elements.front();

  if (!face->Is(FaceType) || !IsSideOfSlot(*face)) return {&rge};
  Features sides;
  // The maker may have made several copies, so the member prefix keeps to the slot that this face
  // is part of.
  for (Feature* side : FacesOf(*MakerOf(face)))
    if (IsSideOfSlot(*side) && MemberPrefixOf(*side) == MemberPrefixOf(*face))
      sides.push_back(&ElementIn(referent.instance, *side));
  // This may find a TTRS that is already in use, so below it is removed only when nothing points
  // to it.
  Feature* all = FindOrMakeFlatTTRS(*rge.Document(), sides);
  const Features rges = RGEsOf(*all);
  // Only its RGE are needed, and they stay.
  if (all->Pointers().empty()) all->Remove();
  return rges;
}

// A hole for each feature, or member of a pattern, that has made some geometry of the TTRS. None unless all are holes.
Features HolesOf(Feature& ttrs) {
  // Maps to an index in `groups`, so that the holes come in the order of their first RGE and not
  // in that of the pointers.
  std::map<std::tuple<Feature*, Feature*, std::string>, std::size_t> places;
  std::vector<Features> groups;
  for (Feature* rge : RGEsOf(ttrs)) {
    const Referent referent = Referent::Of(*rge);
    Feature* element = referent.elements.front();
    // The size of `groups` is the index that a new group will get; for a known key the stored
    // index stays.
    const auto [place, isNew] =
        places.try_emplace({referent.instance, MakerOf(element), MemberPrefixOf(*element)}, groups.size());
    (isNew ? groups.emplace_back() : groups[place->second]).push_back(rge);
  }
  Features holes;
  // A group with one surface stands for a whole slot and is completed; one with several is taken
  // as it was picked.
  for (const Features& group : groups)
    if (!holes.emplace_back(HoleOf(BySurface(group).size() == 1 ? AllSidesWith(*group.front()) : group))) return {};
  return holes;
}

std::vector<Shape> ShapesMadeBy(const Feature& userFeature) {
  std::vector<Shape> shapes;
  for (Feature* member : userFeature.Items(part::Members))
    for (const Feature* face : WholeFacesOf(*member)) shapes.push_back(face->Get(element::Geometry));
  return shapes;
}

// Compares size without position. The reach, from the centre to the farthest corner, doesn't
// depend on placement or on the order of corners: a rectangle of 30 by 40 has 25 wherever it lies.
bool AreAsLarge(const Shape& a, const Shape& b) {
  const auto reachOf = [](const Shape& shape) {
    double reach = 0;
    for (const QORMathPoint& corner : shape.corners) reach = std::max(reach, corner.DistanceTo(shape.Centre()));
    return reach;
  };
  return a.kind == b.kind && a.hollow == b.hollow && QORIsNoLength(a.radius - b.radius) &&
         QORIsNoLength(a.secondRadius - b.secondRadius) && QORIsNoLength(a.length - b.length) &&
         QORIsNoLength(reachOf(a) - reachOf(b));
}

Feature* SideOfPattern(const Feature& pattern, int index) {
  Features widths;
  // A pattern of one width needs it from all holes; if one has none, there is no such side.
  for (const Feature* hole : pattern.Items(TTRSComponents))
    if (!widths.emplace_back(WidthOfHole(*hole, index))) return nullptr;
  return Composed(widths);
}

// Null when they aren't equal.
Feature* PatternOf(const Features& members) {
  if (members.size() < 2) return nullptr;
  for (const QORTTRSKind kind : {QORKindUserSurface, QORKindDerived})
    if (Feature* pattern = Composed(members, kind); TypicalMemberOf(pattern) != pattern) return pattern;
  return nullptr;
}

// 0 when some RGE come from no user feature, or when the user features aren't of one kind.
std::size_t CountUserFeaturesBehind(const Features& rges) {
  // A set, because several faces of one user feature count once. The instance is part of the key,
  // so the same feature shown in two instances counts twice.
  std::set<std::tuple<Feature*, Feature*, std::string>> occurrences;
  std::set<std::string> templates;
  for (const Feature* rge : rges) {
    const Referent referent = Referent::Of(*rge);
    const Occurrence occurrence = Occurrence::Of(referent.elements.front());
    if (!occurrence) return 0;
    occurrences.insert({referent.instance, occurrence.feature, occurrence.member});
    templates.insert(occurrence.feature->Get(udf::Template).Utf8());
  }
  return templates.size() == 1 ? occurrences.size() : 0;
}

bool Touch(const Shape& a, const Shape& b) {
  const auto holds = [](const Shape& shape) { return [&](const QORMathPoint& point) { return shape.Holds(point); }; };
  // Both directions are needed: when a small piece lies inside a large one, only the boundary of
  // the small one is held by the other.
  return LieOnOneSurface(a, b) &&
         (std::ranges::any_of(a.Boundary(), holds(b)) || std::ranges::any_of(b.Boundary(), holds(a)));
}

std::vector<Shape> PiecesIn(const Features& rges) {
  std::vector<Shape> pieces;
  for (const Feature* rge : rges) std::ranges::copy(Referent::Of(*rge).Shapes(), std::back_inserter(pieces));
  return pieces;
}

// Whether the surfaces touch. Surfaces of two parts don't, even where these meet.
bool Touch(const Features& rges, const Features& others) {
  if (Referent::Of(*rges.front()).instance != Referent::Of(*others.front()).instance) return false;
  return std::ranges::any_of(PiecesIn(rges), [pieces = PiecesIn(others)](const Shape& piece) {
    return std::ranges::any_of(pieces, [&](const Shape& other) { return Touch(piece, other); });
  });
}

// Shortens the caller's list and returns how many went, from which Counted works out the lost
// features.
std::size_t EraseLost(Features& rges) {
  return std::erase_if(rges, [](const Feature* rge) { return Referent::Of(*rge).IsLost(); });
}

// None for a single feature that was always alone. The lost features had as many faces as the others.
MembersOfPattern Counted(std::size_t features, const Features& rges, std::size_t lost) {
  // The first test also keeps an empty list from the division below.
  if (features == 0 || features + lost == 1) return {};
  // With 3 features on 6 remaining RGE, 2 lost RGE give 2 * 3 / 6 = 1 lost feature. The division
  // rounds down, so 1 lost RGE gives 0.
  return {static_cast<int>(features), static_cast<int>(lost * features / rges.size())};
}

}  // namespace

// Index 0 or 1. An elongated hole holds its ends first, so the index is turned round and 0 gives
// the sides; otherwise 0 is the first component.
Feature* WidthOfHole(const Feature& hole, int index) {
  const auto components = hole.Items(TTRSComponents);
  if (!HasTwoWidths(hole.Get(ttrs::Canonicity)) || components.size() < 2) return nullptr;
  return components[hole.Get(ttrs::Canonicity) == QORCanonicityElongatedPinHole ? 1 - index : index];
}

bool IsOnlyWidth(const Features& sides, const Features& others) { return AreOpen(others) && !AreOpen(sides); }

Feature* OnlyWidthOf(const Feature& hole) {
  Feature *first = WidthOfHole(hole, 0), *second = WidthOfHole(hole, 1);
  if (!first || !second) return nullptr;
  const Features sides = SidesOf(*first), others = SidesOf(*second);
  // Two open widths, or two closed ones, leave no single answer.
  return IsOnlyWidth(sides, others) ? first : IsOnlyWidth(others, sides) ? second : nullptr;
}

// A result above 0 means that all RGE come from user features of one template.
std::size_t CountUserFeaturesIn(Feature& ttrs) {
  return HasLostGeometry(ttrs) ? 0 : CountUserFeaturesBehind(RGEsOf(ttrs));
}

bool AreSidesOfWidth(Feature& ttrs) {
  // For a pattern its typical member is judged, for anything else the TTRS itself.
  const std::vector<Shape> sides = ShapesOf(*TypicalMemberOf(&ttrs));
  return sides.size() > 1 && AreFacing(sides.front(), sides.back());
}

std::size_t CountSurfacesOf(const Feature& support) {
  if (!support.Get(ttrs::Composite)) return 1;
  std::size_t count = 0;
  // Composites can be nested: a surface beside a composite of two counts as 3.
  for (const Feature* component : support.Items(TTRSComponents)) count += CountSurfacesOf(*component);
  return count;
}

MembersOfPattern CountMembersOfPattern(Feature& pattern) {
  Features rges = RGEsOf(pattern);
  const std::size_t lost = EraseLost(rges);
  // User features are tried first, as the components may be single faces of them.
  if (const MembersOfPattern features = Counted(CountUserFeaturesBehind(rges), rges, lost); features.left > 0)
    return features;
  if (TypicalMemberOf(&pattern) == &pattern) return {};
  const auto members = pattern.Items(TTRSComponents);
  // A component counts as gone as soon as it has lost geometry: 5 components, one of them damaged,
  // give 4 and 1.
  const auto gone = std::ranges::count_if(members, [](Feature* member) { return HasLostGeometry(*member); });
  return {static_cast<int>(std::ssize(members) - gone), static_cast<int>(gone)};
}

// Groups surfaces that touch, directly or through others. With A, B and C, where A touches C
// alone, C and B start apart, then A takes in C, and the result is A with C, then B.
std::vector<Features> StretchesOf(const Features& rges) {
  std::vector<Features> stretches;
  // From the last one, so that they come in the order of their first surfaces.
  for (Features& stretch : BySurface(rges) | std::views::reverse) {
    // One surface may join several stretches that were apart until now, so all of them are tested
    // and the touching ones are absorbed.
    std::erase_if(stretches, [&](const Features& later) {
      if (!Touch(stretch, later)) return false;
      stretch.insert(stretch.end(), later.begin(), later.end());
      return true;
    });
    stretches.insert(stretches.begin(), std::move(stretch));
  }
  return stretches;
}

MembersOfPattern CountStretches(Feature& support) {
  // A composite is counted by CountMembersOfPattern; here one surface of a feature of size may be
  // in several stretches.
  if (support.Get(ttrs::Composite) || !IsFeatureOfSize(&support)) return {};
  Features rges = RGEsOf(support);
  const std::size_t lost = EraseLost(rges);
  return Counted(StretchesOf(rges).size(), rges, lost);
}

// All RGE must come from user features, which a result above 0 from CountUserFeaturesIn ensures.
// The shapes behind the first RGE are the measure for the rest, and must come in the same order.
bool AreItsUserFeaturesEqual(Feature& ttrs) {
  std::optional<std::vector<Shape>> first;
  return std::ranges::all_of(RGEsOf(ttrs), [&](const Feature* rge) {
    const Occurrence occurrence = Occurrence::Of(Referent::Of(*rge).elements.front());
    const std::vector<Shape> shapes = ShapesMadeBy(*occurrence.feature);
    if (!first) first = shapes;
    return std::ranges::equal(shapes, *first, AreAsLarge);
  });
}

}  // namespace host

using namespace host;

QORITTRS_var QORTTRSCreationServices::CreateSupportTTRS() const {
  Feature* ttrs = IntactTTRS(ttrs_);
  return ttrs && ttrs->Get(ttrs::Composite) ? FindOrMakeSupportOf(*ttrs) : nullptr;
}

QORITTRS_var QORTTRSCreationServices::CreateTabsSlotsPattern() const {
  Feature* ttrs = IntactTTRS(ttrs_);
  const auto isPlane = [](const Shape& shape) { return shape.Is(Shape::Kind::Plane); };
  // Four planes are the least that give two pairs.
  if (!ttrs || RGEsOf(*ttrs).size() < 4 || !std::ranges::all_of(ShapesOf(*ttrs), isPlane)) return nullptr;
  // The outer attempt also covers the TTRS that SurfacesOf makes, which the attempts for the
  // single widths don't.
  return AllOrNothing([&] { return TabsOrSlotsOf(SurfacesOf(RGEsOf(*ttrs))); });
}

QORITTRS_var QORTTRSCreationServices::CreateHoleTTRS() const {
  Feature* ttrs = IntactTTRS(ttrs_);
  // Null and a TTRS that already is such a hole are both given back as they are.
  if (!ttrs || HasTwoWidths(ttrs->Get(ttrs::Canonicity))) return ttrs;
  if (Feature* hole = AllOrNothing([&] { return HoleOf(RGEsOf(*ttrs)); })) return hole;
  // What follows completes a slot from one side, which has a meaning only for a single surface.
  if (ttrs->Get(ttrs::Composite)) return nullptr;
  return AllOrNothing([&] { return HoleOf(AllSidesWith(*RGEsOf(*ttrs).front())); });
}

QORITTRS_var QORTTRSCreationServices::GetOnlyWidth() const {
  Feature* hole = IntactTTRS(ttrs_);
  return hole ? OnlyWidthOf(*hole) : nullptr;
}

QORTTRSCreationServices::HolePattern QORTTRSCreationServices::CreateHolePattern() const {
  Feature* ttrs = IntactTTRS(ttrs_);
  Feature* pattern = IfRole(ttrs, QORRolePatternOfOtherPinHoles);
  if (!pattern && ttrs && ttrs->Get(ttrs::Composite))
    pattern = AllOrNothing([&] { return IfRole(Composed(HolesOf(*ttrs)), QORRolePatternOfOtherPinHoles); });
  if (!pattern) return {};
  // A side is empty when one of the holes doesn't have that width.
  return {pattern, SideOfPattern(*pattern, 0), SideOfPattern(*pattern, 1)};
}

QORITTRS_var QORTTRSCreationServices::CreatePatternOfMembers() const {
  const Feature* ttrs = IntactTTRS(ttrs_);
  // Takes the components as they stand, without sorting them into surfaces or pairs.
  return ttrs && ttrs->Get(ttrs::Composite) ? AllOrNothing([&] { return PatternOf(ttrs->Get(TTRSComponents)); })
                                            : nullptr;
}

QORITTRS_var QORTTRSCreationServices::CreateFeatureOfSize() const {
  const Feature* ttrs = IntactTTRS(ttrs_);
  if (!ttrs || !ttrs->Get(ttrs::Composite)) return nullptr;
  // The hole is asked for first, as a rectangular one also has the four planes that
  // CreateTabsSlotsPattern requires.
  if (const QORITTRS_var hole = CreateHoleTTRS()) return hole;
  if (const QORITTRS_var holes = CreateHolePattern().pattern) return holes;
  return CreateTabsSlotsPattern();
}
