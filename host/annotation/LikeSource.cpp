#include "annotation/LikeSource.h"

#include <algorithm>

#include "annotation/AnnotationStore.h"
#include "annotation/Guide.h"
#include "annotation/Hold.h"
#include "drafting/GuidingLink.h"
#include "drafting/LeaderStore.h"
#include "drafting/SymbolOnSurface.h"
#include "ttrs/TTRSGeometry.h"

namespace host::zeq {
namespace {

// Where the annotation held when its geometry was last seen.
Hold HoldOf(const Feature& annotation) {
  const Feature& guide = *GuideOf(annotation);
  return FormerHoldAt(*guide.Get(LinkTarget), HeldPointInSpace(guide));
}

// The middle of the geometry, as far out as the hold.
QORMathPoint MiddleBeside(const std::vector<Shape>& shapes, const Hold& hold) {
  const Shape* shape = NearestOf(shapes, hold.point);
  if (!shape) return hold.point;
  const QORMathVector way = shape->Centre() - hold.point;
  return hold.point + way - hold.outward * (way * hold.outward);
}

}  // namespace

void ShowLikeSources(std::span<const Pasted> group, bool firstStays) {
  const Feature &first = *GuideOf(*group.front().copy), &formerFirst = *GuideOf(*group.front().source);
  const std::vector<Shape> shapes = ShapesOf(*first.Get(LinkTarget));
  Hold from = HoldOf(*group.front().source), to = HoldAt(shapes, HeldPointInSpace(first));
  if (!firstStays) {
    from.point = MiddleBeside(FormerShapesOf(*formerFirst.Get(LinkTarget)), from);
    to.point = MiddleBeside(shapes, to);
  }
  for (const auto& [copy, source] : group) {
    Feature &guide = *GuideOf(*copy), &drawing = *copy->Get(Drawing);
    const Hold former = HoldOf(*source);
    const Hold hold = HoldAt(shapes, to.point + TurnedOver(former.point - from.point, from.outward, to.outward));
    HoldAllAt(*copy, guide, hold.point);
    const Standoff stand = StandoffOf(*source->Get(Drawing), *GuideOf(*source), former);
    const QORMathVector2D outward = WaySeenIn(PlaneOfDrawing(drawing), hold.outward);
    MoveDrawing(drawing, stand.PositionAt(drawing, HeldPointOf(guide), outward) - drawing.Get(DrawingPosition));
    TurnWithTarget(drawing);
  }
}

bool StandLikeSource(Feature& copy, const Feature& source) {
  if (!copy.Is(AnnotationType) || !copy.Get(Drawing) || !source.Get(Drawing)) return false;
  Feature &drawing = *copy.Get(Drawing), &former = *source.Get(Drawing);
  if (!PlaneOfDrawing(drawing).GetNormal().IsParallel(PlaneOfDrawing(former).GetNormal())) return false;
  const Features links = LinksToGeometryOf(drawing), formerLinks = LinksToGeometryOf(former);
  // Where two faces meet, both hold the point: the ways off the faces tell them apart.
  const auto isThere = [](const Feature* link, const Feature* former) {
    const QORMathPoint point = HeldPointInSpace(*former);
    const QORMathVector outward = FormerHoldAt(*link->Get(LinkTarget), point).outward;
    return HoldsPoint(*link->Get(LinkTarget), point) &&
           QORIsNoLength((outward - FormerHoldAt(*former->Get(LinkTarget), point).outward).Norm());
  };
  if (!std::ranges::equal(links, formerLinks, isThere)) return false;
  Feature* guide = GuideOf(copy);
  const Feature* from = GuideOf(source);
  if (guide && from) HoldAllAt(copy, *guide, HeldPointInSpace(*from));
  for (std::size_t each = 0; each < links.size(); ++each)
    HoldLinkAt(*links[each], PlaneOfDrawing(drawing).To2D(HeldPointInSpace(*formerLinks[each])));
  if (!guide || !from) return true;
  if (HoldsWhereClicked(*from)) KeepWhereHeld(*guide);
  const Hold hold = FormerHoldAt(*from->Get(LinkTarget), HeldPointInSpace(*from));
  StandLike(drawing, *guide, StandoffOf(former, *from, hold), hold, true);
  return true;
}

}  // namespace host::zeq
