#include "annotation/CountedFeatures.h"

#include "annotation/AnnotationStore.h"
#include "annotation/Hold.h"
#include "annotation/ToleranceStore.h"
#include "drafting/Crowding.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/FrameStore.h"
#include "drafting/LeaderStore.h"
#include "drafting/NumberOfFeatures.h"
#include "drafting/SymbolOnSurface.h"
#include "drafting/TargetOfLink.h"
#include "geometry/SeenPlace.h"
#include "model/Archive.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

// Of an arrow that the program has added, since nothing else tells of its surface.
constexpr Attribute<bool> TellsOfSurface{"TellsOfSurface"};
const UndeclaredKeys ofCounting{&TellsOfSurface};

bool SaysNumber(const Feature& drawing) { return drawing.Is(DimensionDrawingType) || drawing.Is(FrameDrawingType); }

// A distance lies between two features.
bool MeasuresBetween(const Feature& drawing, const Feature& support) {
  return drawing.Is(DimensionDrawingType) && CountSurfacesOf(support) <= EndsOf(drawing).size();
}

// Not of what they have between them.
bool IsAboutSurfaces(const Feature& annotation) { return annotation.Is(RoughnessType) || IsNote(annotation); }

bool PointsAtSurfaces(const Feature& annotation) {
  return annotation.Is(ToleranceType) || annotation.Is(DatumType) || IsAboutSurfaces(annotation);
}

// An arrow would seem to mean what lies before it.
bool LooksAway(Feature& face, const QORMathPlane& view) {
  const auto isSeen = [&](const Shape& shape) { return IsTurnedTowards(shape, view.GetNormal(), NearlyAcross); };
  return std::ranges::none_of(ShapesOf(face), isSeen);
}

// That of its only leader, or of a symbol that stands on its surface.
const Feature* OnlyLinkTo(const Feature& support, const Feature& drawing) {
  const Features leaders = drawing.Get(LeadersOf);
  const Feature* link = leaders.size() == 1        ? LinkOf(*leaders.front())
                        : StandsOnSurface(drawing) ? LinkOf(drawing, PositionLinkType)
                                                   : nullptr;
  return link && link->Get(LinkTarget) == &support ? link : nullptr;
}

// All sides of a slot are one, as the wall of a bore is. To a note, two facing walls aren't.
bool MeansOneFeature(const Feature& annotation, Feature& support) {
  Feature* member = TypicalMemberOf(&support);
  return IsAboutSurfaces(annotation) ? HasTwoWidths(member->Get(ttrs::Canonicity)) : IsFeatureOfSize(member);
}

// The first RGE of each but that on which the link holds.
Features OtherSurfacesShown(Feature& support, const Feature& link) {
  const QORMathPlane plane = PlaneOfDrawing(DrawingAbove(link));
  Features others;
  for (const Features& surface : BySurface(RGEsOf(support)))
    if (!std::ranges::count(surface, FaceHeldBy(link)) && !LooksAway(*surface.front(), plane))
      others.push_back(surface.front());
  return others;
}

// Those that the user has put elsewhere are his. Without the others, the drawing may have room at its own place again.
void RemoveArrowsToEachSurface(Feature& drawing) {
  Features arrows = drawing.Get(LeadersOf);
  std::erase_if(arrows, [](const Feature* each) {
    const Feature* link = LinkOf(*each);
    return !each->Get(TellsOfSurface) || (link && HoldsWhereClicked(*link));
  });
  if (arrows.empty()) return;
  for (Feature* each : arrows) each->Remove();
  TakeBackDetour(drawing);
  NoteCarried(drawing);
}

}  // namespace

MembersOfPattern FeaturesCountedBy(const Feature& annotation, Feature& support) {
  const Feature* drawing = annotation.Get(Drawing);
  return drawing && !MeasuresBetween(*drawing, support) ? CountMembersOfPattern(support) : MembersOfPattern();
}

void CountFeatures(Feature& annotation) {
  Feature *drawing = annotation.Get(Drawing), *support = MainSupportOf(annotation);
  if (!drawing || !support || !SaysNumber(*drawing)) return;
  const MembersOfPattern members = FeaturesCountedBy(annotation, *support);
  if (members.left == 0 && members.lost > 0) return;
  const bool wereEqual = drawing->Get(EqualFeatures) > 1;
  drawing->Set(EqualFeatures, members.left);
  if (wereEqual && members.left == 0) PointAtEachSurface(annotation);
  if (members.left > 1) RemoveArrowsToEachSurface(*drawing);
}

void PointAtEachSurface(const Feature& annotation) {
  Feature *support = IntactTTRS(MainSupportOf(annotation)), *drawing = annotation.Get(Drawing);
  const Feature* link = support && drawing && PointsAtSurfaces(annotation) ? OnlyLinkTo(*support, *drawing) : nullptr;
  if (!link || CountMembersOfPattern(*support).left > 0 || MeansOneFeature(annotation, *support)) return;
  const Features others = OtherSurfacesShown(*support, *link);
  if (others.empty()) return;
  LeaveSurface(*drawing);
  const Feature& first = *drawing->Items(LeadersOf).front();
  link = LinkOf(first);
  const QORMathPlane plane = PlaneOfDrawing(*drawing);
  const Hold hold = FormerHoldAt(*support, HeldPointInSpace(*link));
  for (Feature* surface : others) {
    const QORMathPoint2D end = plane.To2D(HoldLike(*surface, hold, plane).point);
    Feature& leader = AddLeader(*drawing, end, first.Get(LeaderSymbol));
    leader.Set(TellsOfSurface, true);
    HoldLinkAt(*MakeLink(leader, PositionLinkType, *support, link->Get(LinkAnchorCode)), end, surface);
  }
}

}  // namespace host::zeq
