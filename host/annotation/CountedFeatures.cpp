#include "annotation/CountedFeatures.h"

#include "annotation/AnnotationStore.h"
#include "annotation/Datums.h"
#include "annotation/ToleranceStore.h"
#include "annotation/Tolerances.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/Drawing.h"
#include "drafting/LeaderStore.h"
#include "drafting/LinkTargetInView.h"
#include "drafting/Masters.h"
#include "drafting/NumberOfFeatures.h"
#include "drafting/SymbolOnSurface.h"
#include "geometry/Surroundings.h"
#include "model/Archive.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

// Of a drawing whose one arrow ends on all features, which the view shows one behind the other.
constexpr Attribute<bool> PointsAtOnePlace{"PointsAtOnePlace"};
// Of a single arrow that says "all around" because of what its drawing is about.
constexpr Attribute<bool> PointsAllAround{"PointsAllAround"};
// Where the user has clicked for arrows that aren't needed for the time being.
constexpr Attribute<Points> ClicksOnOthers{"ClicksOnOthers"};
const UndeclaredKeys ofCounting{&PointsAtOnePlace, &PointsAllAround, &ClicksOnOthers};

// Whether the annotation is about the surfaces themselves, and not about the axis or the middle between them.
bool IsAboutSurfaces(const Feature& annotation) { return annotation.Is(RoughnessType) || IsNote(annotation); }

bool PointsAtSurfaces(const Feature& annotation) {
  return annotation.Is(ToleranceType) || annotation.Is(NonSemanticGDTType) || annotation.Is(DatumType) ||
         annotation.Is(NonSemanticDatumType) || IsAboutSurfaces(annotation);
}

// Whether the face is turned away from the viewer: an arrow to it would seem to mean what lies before the face.
bool LooksAway(Feature& face, const QORMathPlane& view) {
  const auto isSeen = [&](const Shape& shape) { return IsTurnedTowards(shape, view.GetNormal(), NearlyAcross); };
  return std::ranges::none_of(ShapesOf(face), isSeen);
}

// The link to the support: that of the first leader, or of a symbol that stands on the surface.
const Feature* FirstLinkTo(const Feature& support, const Feature& drawing) {
  const Features leaders = drawing.Get(LeadersOf);
  const Feature* link = !leaders.empty()           ? LinkOf(*leaders.front())
                        : StandsOnSurface(drawing) ? LinkOf(drawing, PositionLinkType)
                                                   : nullptr;
  return link && WithoutDirection(link->Get(LinkTarget)) == &support ? link : nullptr;
}

bool IsProfile(const Feature& annotation) {
  if (!annotation.Is(ToleranceType)) return false;
  const QORToleranceSymbol symbol = CharacteristicOf(annotation).symbol;
  return symbol == QORSymbolLineProfile || symbol == QORSymbolSurfaceProfile;
}

// The line as which the view shows the face. Nothing when the view shows more than a line, or a whole circle.
std::optional<Segment2D> LineSeen(const Shape& face, const QORMathPlane& view) {
  if (face.Is(Shape::Kind::Cylinder) && !face.IsClosed() && face.Direction().IsParallel(view.GetNormal())) {
    const Points ends = face.Boundary();
    return Segment2D{view.To2D(ends[0]), view.To2D(ends[1])};
  }
  if (!IsSeenAsLine(face, view)) return std::nullopt;
  const QORMathLine trace(face.Centre(), AlongLineSeen(face, view));
  const Extent length = ExtentAlong(face, trace);
  return Segment2D{view.To2D(trace.GetPoint(length.from)), view.To2D(trace.GetPoint(length.to))};
}

// Faces that the view shows as lines, each of which begins where another one ends.
bool EncloseRoom(const std::vector<Shape>& faces, const QORMathPlane& view) {
  std::vector<Segment2D> sides;
  for (const Shape& face : faces) {
    const std::optional<Segment2D> side = LineSeen(face, view);
    if (!side) return false;
    sides.push_back(*side);
  }
  if (sides.size() < 3) return false;
  const QORMathPoint2D start = sides.back().from;
  QORMathPoint2D corner = sides.back().to;
  const auto isThere = [&](const QORMathPoint2D& end) { return QORIsNoLength(end.DistanceTo(corner)); };
  for (sides.pop_back(); !sides.empty(); sides.pop_back()) {
    const auto next =
        std::ranges::find_if(sides, [&](const Segment2D& side) { return isThere(side.from) || isThere(side.to); });
    if (next == sides.end()) return false;
    corner = isThere(next->from) ? next->to : next->from;
    std::swap(*next, sides.back());
  }
  return isThere(start);
}

bool HoldsAllAround(const Feature& annotation, Feature& support) {
  return IsProfile(annotation) && EncloseRoom(ShapesOf(support), PlaneOfDrawing(*annotation.Get(Drawing)));
}

// Whether one arrow is enough again, because the part has turned back or the last side has joined the others.
bool HasArrowsTooMany(const Feature& annotation, Feature& support) {
  const auto leaders = annotation.Get(Drawing)->Items(LeadersOf);
  const auto own = std::ranges::count_if(leaders, [](const Feature* each) { return !each->Get(TellsOfFeature); });
  return leaders.size() > 1 && own < 2 && HoldsAllAround(annotation, support);
}

bool SaysAllAround(const Feature& drawing) {
  const auto leaders = drawing.Items(LeadersOf);
  return !leaders.empty() && leaders.front()->Get(PointsAllAround);
}

// A leader that says so already keeps its symbol: the user may have chosen another one.
void SayAllAround(const Feature& drawing, bool isSo) {
  const auto leaders = drawing.Items(LeadersOf);
  if (leaders.empty() || SaysAllAround(drawing) == isSo) return;
  leaders.front()->Set(PointsAllAround, isSo);
  leaders.front()->Set(LeaderAnchorSymbol, isSo ? AllAround : 0);
}

using Clicks = std::span<const QORMathPoint>;

const QORMathPoint* ClickOn(Feature& face, Clicks clicks) {
  const auto click = std::ranges::find_if(clicks, [&](const QORMathPoint& each) { return HoldsPoint(face, each); });
  return click == clicks.end() ? nullptr : &*click;
}

bool HasArrow(const Feature& drawing, const Features& faces) {
  return std::ranges::any_of(drawing.Items(LeadersOf), [&](const Feature* leader) {
    const Feature* link = LinkOf(*leader);
    return link && std::ranges::count(faces, FaceHeldBy(*link)) > 0;
  });
}

// For each feature to which neither the link nor an arrow leads: the face that was clicked or, without a click, the one
// in the like place.
Features FacesOnOthersShown(const std::vector<Features>& features, const Feature& link, Clicks clicks) {
  const Feature& drawing = DrawingAbove(link);
  const QORMathPlane plane = PlaneOfDrawing(drawing);
  const auto placeIn = [held = FaceHeldBy(link)](const Features& faces) {
    return static_cast<std::size_t>(std::ranges::find(faces, held) - faces.begin());
  };
  const auto isHeld = [&](const Features& faces) { return placeIn(faces) < faces.size(); };
  const auto held = std::ranges::find_if(features, isHeld);
  const std::size_t place = held == features.end() ? 0 : placeIn(*held);
  Features others;
  for (const Features& faces : features) {
    const auto clicked = std::ranges::find_if(faces, [&](Feature* each) { return ClickOn(*each, clicks); });
    Feature* face = clicked == faces.end() ? faces[std::min(place, faces.size() - 1)] : *clicked;
    if (!isHeld(faces) && !HasArrow(drawing, faces) && !LooksAway(*face, plane)) others.push_back(face);
  }
  return others;
}

// Whether all arrows end at one point, as the arrows to bores do that have come into line and are seen end on.
bool ArrowsHaveMet(const Feature& drawing) {
  const auto leaders = drawing.Items(LeadersOf);
  const auto endsThere = [first = leaders.empty() ? nullptr : LinkOf(*leaders.front())](const Feature* each) {
    const Feature* link = LinkOf(*each);
    return first && link && QORIsNoLength(HeldPointOf(*link).DistanceTo(HeldPointOf(*first)));
  };
  return leaders.size() > 1 && std::ranges::all_of(leaders, endsThere);
}

// The annotations in line with the size that are about the same features.
Features SlavesInLineWith(const Feature& size) {
  Features slaves = SlavesOf(size);
  std::erase_if(slaves, [&](const Feature* slave) {
    const Feature* link = OwnLinkToMaster(*slave->Get(Drawing));
    return !link || MasterBehind(*link) != size.Get(Drawing) ||
           WithoutDirection(MainSupportOf(*slave)) != WithoutDirection(MainSupportOf(size));
  });
  return slaves;
}

// The equal features that a "4x" of the annotation would count on that support; none when it is no pattern.
MembersOfPattern FeaturesCountedBy(const Feature& annotation, Feature& support) {
  const Feature* drawing = annotation.Get(Drawing);
  if (!drawing) return {};
  const std::size_t ends = drawing->Is(DimensionDrawingType) ? EndsOf(*drawing).size() : 0;
  const std::size_t surfaces = CountSurfacesOf(support);
  if (surfaces > ends) return CountMembersOfPattern(support);
  // A distance lies between two features.
  return surfaces == ends ? CountStretches(support) : MembersOfPattern();
}

// All sides of a slot are one feature, as the wall of a bore is: an arrow may end on any of them. To a note, two facing
// walls are two features.
bool MeansOneFeature(const Feature& annotation, Feature& support) {
  if (TypicalMemberOf(&support) != &support) return false;
  return IsAboutSurfaces(annotation) ? HasTwoWidths(support.Get(ttrs::Canonicity))
                                     : IsFeatureOfSize(&support) && CountStretches(support).left < 2;
}

}  // namespace

std::vector<Features> FeaturesMeantBy(const Feature& annotation, Feature& support) {
  if (MeansOneFeature(annotation, support)) return {RGEsOf(support)};
  if (!support.Get(ttrs::Composite)) return StretchesOf(RGEsOf(support));
  std::vector<Features> meant;
  for (Feature* component : support.Items(TTRSComponents))
    std::ranges::copy(FeaturesMeantBy(annotation, *component), std::back_inserter(meant));
  return meant;
}

void CountFeatures(Feature& annotation) {
  Feature *drawing = annotation.Get(Drawing), *support = WithoutDirection(MainSupportOf(annotation));
  // While a turn of the view is tried, its drawings are out of the view.
  if (!drawing || !drawing->Father() || !support) return;
  const MembersOfPattern members = FeaturesCountedBy(annotation, *support);
  if (members.left == 0 && members.lost > 0) return;
  const bool wereEqual = drawing->Get(EqualFeatures) > 0;  // also when only one was left
  drawing->Set(EqualFeatures, members.left);
  if (members.left == 0 && (wereEqual || drawing->Get(PointsAtOnePlace) || SaysAllAround(*drawing)))
    PointAgainAtEachFeature(annotation);
  if (HasArrowsTooMany(annotation, *support)) {
    RemoveArrowsToEachFeature(*drawing);
    PointAgainAtEachFeature(annotation);
  }
  const bool haveMet = ArrowsHaveMet(*drawing);
  if (haveMet) drawing->Set(PointsAtOnePlace, true);
  if (haveMet || members.left > 1) RemoveArrowsToEachFeature(*drawing);
  if (!drawing->Is(DimensionDrawingType) || wereEqual == (members.left > 0)) return;
  // Arrows to more features would run all over the drawing, and the report tells that the features are no longer equal.
  constexpr std::size_t MostPointedAt = 3;
  if (wereEqual && FeaturesMeantBy(annotation, *support).size() > MostPointedAt) return;
  for (Feature* slave : SlavesInLineWith(annotation))
    wereEqual ? PointFromLineAtEachFeature(*slave) : RemoveArrowsToEachFeature(*slave->Get(Drawing));
}

void PointFromLineAtEachFeature(const Feature& annotation) {
  const Features leaders = annotation.Get(Drawing)->Get(LeadersOf);
  const Feature* link = leaders.size() == 1 ? LinkOf(*leaders.front()) : nullptr;
  if (!link || !MasterBehind(*link)) return;
  Feature &size = *link->Get(LinkTarget), &support = *WithoutDirection(MainSupportOf(annotation));
  const int anchor = link->Get(LinkAnchorCode);
  // The first arrow shows the others where to end on their features.
  MakeLink(*leaders.front(), PositionLinkType, support, QORAnchorOwnPoint, HeldPointOf(*link));
  PointAtEachFeature(annotation);
  MakeLink(*leaders.front(), PositionLinkType, size, anchor);
}

void PointAtEachFeature(const Feature& annotation, std::span<const QORMathPoint> clicks) {
  Feature *support = IntactTTRS(WithoutDirection(MainSupportOf(annotation))), *drawing = annotation.Get(Drawing);
  const Feature* link = support && drawing && PointsAtSurfaces(annotation) ? FirstLinkTo(*support, *drawing) : nullptr;
  if (!link || drawing->Items(LeadersOf).size() > 1 || CountMembersOfPattern(*support).left > 0) return;
  const QORMathPlane plane = PlaneOfDrawing(*drawing);
  const bool isAllAround = HoldsAllAround(annotation, *support);
  SayAllAround(*drawing, isAllAround);
  if (isAllAround) return;
  const QORMathPoint held = HeldPointInSpace(*link);
  const auto endOn = [&](Feature* face) {
    const QORMathPoint* click = ClickOn(*face, clicks);
    return plane.To2D(click ? *click : MiddleInSight(*face, held, plane));
  };
  Features others = FacesOnOthersShown(FeaturesMeantBy(annotation, *support), *link, clicks);
  // Seen along their axis, two seats lie at one place.
  Feature* own = FaceHeldBy(*link);
  const QORMathPoint2D ownEnd = own ? endOn(own) : HeldPointOf(*link);
  const std::size_t hidden =
      std::erase_if(others, [&](Feature* face) { return QORIsNoLength(endOn(face).DistanceTo(ownEnd)); });
  drawing->Set(PointsAtOnePlace, hidden > 0);
  if (others.empty()) return;
  LeaveSurface(*drawing);
  const Feature& first = *drawing->Items(LeadersOf).front();
  link = LinkOf(first);
  for (Feature* face : others) {
    const QORMathPoint2D end = endOn(face);
    Feature& leader = AddLeader(*drawing, end, first.Get(LeaderSymbol));
    leader.Set(TellsOfFeature, true);
    HoldLinkAt(*MakeLink(leader, PositionLinkType, *support, link->Get(LinkAnchorCode)), end, face);
    if (const QORMathPoint* click = ClickOn(*face, clicks)) NoteClick(*drawing, *click);
  }
}

void PointAgainAtEachFeature(const Feature& annotation) {
  if (const Feature* drawing = annotation.Get(Drawing)) PointAtEachFeature(annotation, drawing->Get(ClicksOnOthers));
}

void RemoveArrowsToEachFeature(Feature& drawing) {
  SayAllAround(drawing, false);
  Features arrows = drawing.Get(LeadersOf);
  std::erase_if(arrows, [](const Feature* each) { return !each->Get(TellsOfFeature); });
  // The drawing's first arrow may have gone with its feature, or the user has removed it: then the next one takes its
  // place, and stays.
  if (!arrows.empty() && arrows.front() == drawing.Items(LeadersOf).front()) {
    arrows.front()->Set(TellsOfFeature, false);
    arrows.erase(arrows.begin());
  }
  if (arrows.empty()) return;
  Points clicks;
  for (Feature* each : arrows) {
    const Feature* link = LinkOf(*each);
    if (const auto click = link ? PointClickedFor(*link) : std::nullopt) clicks.push_back(*click);
    each->Remove();
  }
  drawing.Set(ClicksOnOthers, clicks);
}

}  // namespace host::zeq
