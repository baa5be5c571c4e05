#include "annotation/CountedFeatures.h"

#include "annotation/AnnotationStore.h"
#include "annotation/Hold.h"
#include "annotation/ToleranceStore.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/FrameStore.h"
#include "drafting/LeaderStore.h"
#include "drafting/NumberOfFeatures.h"
#include "drafting/TargetOfLink.h"
#include "geometry/SeenPlace.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

bool SaysNumber(const Feature& drawing) { return drawing.Is(DimensionDrawingType) || drawing.Is(FrameDrawingType); }

// A distance lies between two features.
bool MeasuresBetween(const Feature& drawing, const Feature& support) {
  return drawing.Is(DimensionDrawingType) && CountSurfacesOf(support) <= EndsOf(drawing).size();
}

bool SpeaksOfSurfaces(const Feature& annotation) {
  return annotation.Is(ToleranceType) || annotation.Is(DatumType) || annotation.Is(RoughnessType);
}

// An arrow would seem to mean what lies before it.
bool LooksAway(Feature& face, const QORMathPlane& view) {
  constexpr double NearlyAcross = 0.1;
  const auto isSeen = [&](const Shape& shape) { return IsTurnedTowards(shape, view.GetNormal(), NearlyAcross); };
  return std::ranges::none_of(ShapesOf(face), isSeen);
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
}

void PointAtEachSurface(const Feature& annotation) {
  Feature *support = IntactTTRS(MainSupportOf(annotation)), *drawing = annotation.Get(Drawing);
  const Features leaders = drawing && SpeaksOfSurfaces(annotation) ? drawing->Get(LeadersOf) : Features();
  const Feature* link = leaders.size() == 1 ? LinkOf(*leaders.front()) : nullptr;
  if (!support || !link || link->Get(LinkTarget) != support) return;
  if (CountMembersOfPattern(*support).left > 0 || AreSidesOfWidth(*support)) return;
  const QORMathPlane plane = PlaneOfDrawing(*drawing);
  const Hold first = FormerHoldAt(*support, HeldPointInSpace(*link));
  for (const Features& surface : BySurface(RGEsOf(*support))) {
    if (std::ranges::count(surface, FaceHeldBy(*link)) || LooksAway(*surface.front(), plane)) continue;
    const QORMathPoint2D end = plane.To2D(HoldLike(*surface.front(), first, plane).point);
    Feature& leader = AddLeader(*drawing, end, leaders.front()->Get(LeaderSymbol));
    HoldLinkAt(*MakeLink(leader, PositionLinkType, *support, link->Get(LinkAnchorCode)), end, surface.front());
  }
}

}  // namespace host::zeq
