/*
 * Carries the drawings and sketches of a drafting view over to another plane. LayView converts
 * coordinates, so that what is linked to nothing keeps its place in space; TakeAlong leaves them
 * as they are and only has the links followed again. Both store the new plane in the view before
 * they touch a drawing, since SeeAnew reads it from the father and is handed only the former one.
 */
#include "drafting/LayView.h"

#include <algorithm>

#include "drafting/DimensionDrawingStore.h"
#include "drafting/DrawingDepth.h"
#include "drafting/FindPlace.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/TextPlace.h"
#include "geometry/Motion.h"
#include "geometry/SketchStore.h"

namespace host {
namespace {

// A drawing whose master has a master itself gives 2. The recursion ends only at a drawing without
// such a link, so masters must not form a ring.
int CountMastersOf(const Feature& drawing) {
  const Feature* link = LinkToMaster(drawing);
  return link ? 1 + CountMastersOf(*MasterBehind(*link)) : 0;
}

// What hangs on a master follows it, so the master must have its new place first. Drawings with
// equally many masters keep their order.
Features MastersFirst(Features drawings) {
  std::ranges::stable_sort(drawings, {}, [](const Feature* each) { return CountMastersOf(*each); });
  return drawings;
}

// Positions and leader ends that are linked to nothing stay where they are in space.
void StayInSpace(Feature& drawing, const QORMathPlane& former, const QORMathPlane& plane) {
  const auto seen = [&](const QORMathPoint2D& point) { return plane.To2D(former.To3D(point)); };
  for (Feature* leader : AllLeadersOf(drawing)) {
    Points2D points = leader->Get(LeaderPoints);
    if (!LinkOf(*leader)) points.front() = seen(points.front());
    if (!LinkOf(drawing, PositionLinkType)) std::transform(points.begin() + 1, points.end(), points.begin() + 1, seen);
    leader->Set(LeaderPoints, points);
  }
  if (LinkOf(drawing, PositionLinkType) || drawing.Is(DimensionDrawingType)) return;
  const bool isReversed = former.GetNormal() * plane.GetNormal() < -QORFunctionEpsg();
  // From behind, left and right change places: with a common origin and opposite first directions,
  // a box from x 10 to 30 spans -30 to -10, so the text now begins at its former end, 30.
  const bool beginsAtFormerEnd = isReversed && !IsCentred(drawing);
  drawing.Set(DrawingPosition, seen(beginsAtFormerEnd ? BoxOfDrawing(drawing)[1] : drawing.Get(DrawingPosition)));
  if (isReversed) drawing.Set(DrawingAngle, 0 - drawing.Get(DrawingAngle));
}

void CarrySketches(const Feature& view, const QORMathPlane& former) {
  const QORMathPlane plane = view.Get(DraftingPlane);
  const bool isReversed = former.GetNormal() * plane.GetNormal() < 0;
  // A motion within the paper can't turn the plane over, so it is worked out with the former
  // normal, and the mirror changes the sign of x afterwards.
  QORMathPlane turned = isReversed ? SeenFromBehind(plane) : plane;
  turned.SetOrigin(former.Project(plane.GetOrigin()));
  const QORMathAxis paper;
  Motion motion{QORMathTransformation(QORMathAxis(turned), paper) * QORMathTransformation(paper, QORMathAxis(former))};
  if (isReversed) motion.mirror = QORMathPlane(QORMathO, QORMathI);
  for (Feature* sketch : view.Items(SketchesOfView)) {
    for (Feature* element : sketch->Items(maker::Elements))
      element->Set(sketch::Flat, motion(element->Get(sketch::Flat)));
    PlaceSketch(*sketch, plane);
    for (Feature* element : sketch->Get(maker::Elements)) element->Update();
  }
}

}  // namespace

QORMathPlane SeenFromBehind(const QORMathPlane& plane) {
  return {plane.GetOrigin(), -plane.GetFirstDirection(), plane.GetSecondDirection()};
}

void LayView(Feature& draftingView, const QORMathPlane& plane) {
  const QORMathPlane former = draftingView.Get(DraftingPlane);
  draftingView.Set(DraftingPlane, plane);
  for (Feature* drawing : MastersFirst(draftingView.Get(DrawingsOfView))) SeeAnew(*drawing, former);
  if (former.GetNormal().IsParallel(plane.GetNormal())) CarrySketches(draftingView, former);
}

void TakeAlong(Feature& draftingView, const QORMathPlane& plane) {
  draftingView.Set(DraftingPlane, plane);
  for (Feature* drawing : MastersFirst(draftingView.Get(DrawingsOfView))) {
    drawing->SetUpToDate(false);
    FollowLinks(*drawing);
  }
}

void SeeAnew(Feature& drawing, const QORMathPlane& former) {
  const QORMathPlane plane = drawing.Father()->Get(DraftingPlane);
  const bool looksAnotherWay = !former.GetNormal().IsParallel(plane.GetNormal());
  const bool isReversed = !looksAnotherWay && former.GetNormal() * plane.GetNormal() < 0;
  Feature* own = LinkOf(drawing, PositionLinkType);
  // Kept from before FollowLinks, to be compared with the sight after it; the start below likewise
  // needs the box as it was before StayInSpace.
  const Sight sight = own ? own->Get(LastSight) : Sight();
  const QORMathPoint2D start = plane.To2D(former.To3D(BoxOfDrawing(drawing)[1]));
  if (isReversed) ReverseDepth(drawing);
  StayInSpace(drawing, former, plane);
  if (looksAnotherWay) HoldInSight(drawing);
  FollowLinks(drawing);
  // When the target was mirrored as well, or doesn't tell that it is seen from behind, the link hasn't turned the text
  // over.
  const bool isTold = !own || (MasterBehind(*own) ? !sight.IsUnknown() : sight.To(own->Get(LastSight)).IsOver());
  if (isReversed && !isTold && !IsCentred(drawing)) MoveDrawing(drawing, start - drawing.Get(DrawingPosition));
  if (looksAnotherWay) {
    // From now on, links carry the drawing from where it stands in this plane, not from how the former one showed it.
    if (own) own->Set(Placed, {});
    SettleLinks(drawing);
    // What the user has put by hand keeps its place even in a plane that looks another way.
    if (!drawing.Get(PutByHand)) StandLikeNew(drawing);
  }
  drawing.SetUpToDate(false);
}

}  // namespace host
