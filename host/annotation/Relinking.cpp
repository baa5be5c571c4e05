#include "annotation/Relinking.h"

#include <algorithm>

#include "annotation/Annotation.h"
#include "annotation/AnnotationStore.h"
#include "drafting/LeaderStore.h"
#include "geometry/Shape.h"
#include "model/Archive.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

// A link that comes back to a support finds its place there again.
constexpr Attribute<int> LeftSupport{"LeftSupport"};
constexpr Attribute<QORMathPoint> LeftPoint{"LeftPoint"};
const UndeclaredKeys ofLinks{&LeftSupport, &LeftPoint};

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

struct Step {
  Feature* link;
  QORMathPoint to;
};

void NoteDeparture(Feature& link, const QORMathPlane& plane) {
  const Feature* left = link.Get(LinkTarget);
  link.Set(LeftSupport, left ? left->Number() : 0);
  link.Set(LeftPoint, plane.To3D(HeldPointOf(link)));
}

QORMathPoint PlaceFor(const Feature& link, Feature& support, const QORMathPlane& plane) {
  const bool comesBack = std::cmp_equal(link.Get(LeftSupport), support.Number());
  return NearestOn(support, comesBack ? link.Get(LeftPoint) : plane.To3D(HeldPointOf(link)));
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
  std::vector<Step> steps;
  for (Feature* link : LinksLeftBehind(annotation, former)) steps.push_back({link, PlaceFor(*link, *support, plane)});
  if (steps.empty()) return true;

  // With a leader the drawing keeps its distance from the arrow, and doesn't come to lie on it.
  const auto leader = std::ranges::find_if(steps, [&](const Step& step) { return step.link->Father() != drawing; });
  const auto own = std::ranges::find(steps, LinkOf(*drawing, PositionLinkType), &Step::link);
  if (const auto guide = leader != steps.end() ? leader : own; own != steps.end())
    MoveDrawing(*drawing, plane.To2D(guide->to) - HeldPointOf(*guide->link));

  // All go before one holds anew: none may follow to a place that it has noted on the former geometry.
  for (const Step& step : steps) {
    NoteDeparture(*step.link, plane);
    step.link->Set(LinkTarget, support);
  }
  for (const Step& step : steps) HoldLinkAt(*step.link, plane.To2D(step.to));
  BringIntoPlane(annotation, steps.front().to);
  drawing->Announce(Change::Modified);
  return true;
}

}  // namespace host::zeq
