#include "services/ReadableSide.h"

#include <algorithm>

#include "annotation/ViewPlanes.h"
#include "constructed/ConstructedStore.h"
#include "drafting/DrawingDepth.h"
#include "drafting/Hook.h"
#include "drafting/LeaderStore.h"
#include "drafting/TargetOfLink.h"
#include "geometry/ProductStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/SeenFace.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// For each surface, whether the parts leave any of it to be seen from that side. Within them, what is round can be
// drawn where its axis lies across the sight. What is constructed counts as what it is built on.
std::vector<bool> SurfacesSeenFrom(const QORMathVector& side, Feature& ttrs, bool evenWithin) {
  std::vector<bool> seen;
  for (const Feature* rge : RGEsOf(ttrs)) {
    const Referent referent = Referent::Of(*rge);
    const QORMathVector inPart = PlacementOf(referent.instance).Inverse() * side;
    for (Feature* element : referent.elements) {
      const Feature* whole = element->Ancestor(ConstructedType);
      Feature* source = (whole ? whole : element)->Get(constructed::Source);
      const std::optional<Shape> shape = ShapeOf(element);
      const bool isAlong = shape && shape->IsRoundWall() && shape->Direction().IsOrthogonal(inPart);
      std::ranges::copy(source ? SurfacesSeenFrom(side, *source, evenWithin)
                               : std::vector{(evenWithin && isAlong) || IsSeenFrom(*element, inPart)},
                        std::back_inserter(seen));
    }
  }
  return seen;
}

bool LiesBefore(const QORMathPlane& plane, Feature& ttrs) {
  return std::ranges::all_of(ShapesOf(ttrs), [&](const Shape& shape) {
    const Points outline = shape.Boundary();
    const auto isBefore = [&](const QORMathPoint& each) { return plane.DepthOf(each) > QORFunctionEpsg(); };
    return !outline.empty() && std::ranges::all_of(outline, isBefore);
  });
}

}  // namespace

QORMathVector ReadableSide::Normal() const {
  std::vector<QORMathVector> normals = axes;
  std::erase_if(normals, [&](const QORMathVector& each) { return !demand.Suits(each); });
  if (const auto nearest = demand.NearestNormal(towardsViewer); normals.empty()) normals = {*nearest, -*nearest};
  return std::ranges::max(normals, {}, [&](const QORMathVector& each) {
    const double facing = std::round(each * towardsViewer / QORFunctionEpsg()) * QORFunctionEpsg();
    const double straight = SuitsEverywhere() ? facing : std::abs(facing);
    const bool isViewersOwn = !tellsPlace && straight > 1 - QORFunctionEpsg();
    const bool isFromBelow = each * QORMathK < -QORFunctionEpsg();
    return std::tuple(isViewersOwn, -CountHidden(each), std::abs(facing), facing, !isFromBelow);
  });
}

bool ReadableSide::Suits(const Feature& view) const {
  if (!demand.Suits(zeq::PlaneOfView(view).GetNormal())) return false;
  const std::ptrdiff_t hidden = CountHiddenIn(view);
  return hidden == 0 || hidden <= CountHidden(Normal());
}

// A section has cut away what lies before its plane, and shows all the rest. One along a profile has further planes.
std::ptrdiff_t ReadableSide::CountHiddenIn(const Feature& view) const {
  const QORMathPlane plane = zeq::PlaneOfView(view);
  if (!IsSection(*view.Get(zeq::DraftingView))) return CountHidden(plane.GetNormal(), true);
  return support && view.PointedAtBy(zeq::ComponentViews).empty() && LiesBefore(plane, *TypicalMemberOf(support));
}

// Of a pattern, the first member stands for all. What measures nothing can be read on any of its surfaces.
std::ptrdiff_t ReadableSide::CountHidden(const QORMathVector& side, bool evenWithin) const {
  if (!support) return 0;
  const std::vector<bool> seen = SurfacesSeenFrom(side, *TypicalMemberOf(support), evenWithin);
  const std::ptrdiff_t hidden = std::ranges::count(seen, false);
  return SuitsEverywhere() && hidden < std::ssize(seen) ? 0 : hidden;
}

bool HasTurnedAway(const Feature& annotation) {
  const Feature* drawing = annotation.Get(zeq::Drawing);
  Feature* support = IntactTTRS(zeq::MainSupportOf(annotation));
  if (!support || !drawing || drawing->Items(LeadersOf).empty()) return false;
  const Feature* link = GuidingLinkOf(*drawing);
  if (!link || !link->Get(PutInSight) || !TargetOfLink(*link).IsSeenFromBehind()) return false;
  const QORMathVector side = PlaneOfDrawing(*drawing).GetNormal();
  return std::ranges::count(SurfacesSeenFrom(side, *TypicalMemberOf(support), true), true) == 0;
}

}  // namespace host
