#include "annotation/Relinking.h"

#include <algorithm>

#include "annotation/Annotation.h"
#include "annotation/AnnotationStore.h"
#include "drafting/LeaderStore.h"
#include "geometry/Shape.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

bool LiesWithin(Feature& ttrs, Feature& whole) {
  const Features own = RGEsOf(ttrs), all = RGEsOf(whole);
  return &ttrs == &whole ||
         (!own.empty() && std::ranges::all_of(own, [&](Feature* rge) { return std::ranges::count(all, rge) > 0; }));
}

Features LinksLeftBehind(const Feature& annotation, Feature* former) {
  Features links = AllLinksOf(*annotation.Get(Drawing));
  std::erase_if(links, [&](const Feature* link) {
    Feature* target = Feature::Of(link->Get(LinkTarget), TTRSType);
    if (!target || (former && !LiesWithin(*target, *former))) return true;
    if (target == former) return former == MainSupportOf(annotation);
    return std::ranges::any_of(annotation.Items(Supports), [&](Feature* each) { return LiesWithin(*target, *each); });
  });
  return links;
}

QORMathPoint NearestOn(Feature& support, const QORMathPoint& point) {
  std::vector<QORMathPoint> candidates;
  for (const Shape& shape : ShapesOf(support)) candidates.push_back(shape.NearestWithin(point));
  const auto distance = [&](const QORMathPoint& candidate) { return candidate.DistanceTo(point); };
  return candidates.empty() ? point : std::ranges::min(candidates, {}, distance);
}

// What stands on the annotation goes along: first in the plane, because a change of depth makes links hold anew.
void BringIntoPlane(Feature& annotation, const QORMathPoint& point) {
  const Features group = FeaturesOf(Ask(&annotation, &QORIZEQSlaveAnnotations::GetGroup));
  for (Feature* member : group) FollowLinks(*member->Get(Drawing));
  const double shift = PlaneOfDrawing(*annotation.Get(Drawing)).DepthOf(point);
  if (std::abs(shift) <= QORFunctionEpsg() || PositionMasterOf(annotation)) return;
  for (Feature* member : group) QORIZEQDrawable_var(member)->SetDepth(member->Get(Depth) + shift);
}

}  // namespace

bool RelinkToSupport(Feature& annotation, Feature* former) {
  Feature* support = MainSupportOf(annotation);
  Feature* drawing = annotation.Get(Drawing);
  if (!support || !drawing) return support;
  const QORMathPlane plane = PlaneOfDrawing(*drawing);
  const Features links = LinksLeftBehind(annotation, former);
  std::vector<QORMathPoint> places;
  const auto placeOf = [&](const Feature* link) { return NearestOn(*support, plane.To3D(HeldPointOf(*link))); };
  const auto isOfLeader = [&](const Feature* link) { return link->Father() != drawing; };
  for (Feature* link : links) {
    places.push_back(placeOf(link));
    link->Set(LinkTarget, support);
    if (isOfLeader(link) || !link->Is(PositionLinkType)) continue;
    // With a leader it keeps its distance from the arrow, and doesn't come to lie on it.
    const auto leader = std::ranges::find_if(links, isOfLeader);
    const Feature* guide = leader != links.end() ? *leader : link;
    MoveDrawing(*drawing, plane.To2D(placeOf(guide)) - HeldPointOf(*guide));
  }
  if (links.empty()) return true;
  // No link may follow to a place that it has noted on the former geometry.
  for (std::size_t each = 0; each < links.size(); ++each) HoldLinkAt(*links[each], plane.To2D(places[each]));
  BringIntoPlane(annotation, places.front());
  drawing->Announce(Change::Modified);
  return true;
}

}  // namespace host::zeq
