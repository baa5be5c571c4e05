#include "services/ReadableSide.h"

#include <algorithm>

#include "annotation/PlaneDemand.h"
#include "annotation/ViewPlanes.h"
#include "constructed/ConstructedStore.h"
#include "drafting/DrawingDepth.h"
#include "geometry/ProductStore.h"
#include "geometry/SeenPlace.h"
#include "services/PlaceOnSize.h"
#include "ttrs/RGEStore.h"
#include "ttrs/SeenFace.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// Up to that slope, what lies nearly across the sight is read as if it did.
constexpr double NearlyAcross = 0.1;

QORMathVector Across(const QORMathVector& direction, const QORMathVector& side) {
  return (side - direction * (side * direction)).Normalized();
}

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
      const bool isAcross = evenWithin && shape && std::abs(shape->Direction() * inPart) <= NearlyAcross;
      const QORMathVector sight = isAcross ? Across(shape->Direction(), inPart) : inPart;
      std::ranges::copy(source ? SurfacesSeenFrom(side, *source, evenWithin)
                               : std::vector{(isAcross && shape->IsRoundWall()) || IsSeenFrom(*element, sight)},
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

// From the coordinates of the part on which the annotation stands to those of its set.
QORMathTransformation PlacementOfPartUnder(Feature* support) {
  Features geometry;
  for (const Feature* rge : support ? RGEsOf(*support) : Features())
    if (Feature* element = rge->Get(RGEElement)) geometry.push_back(element);
  return PlacementOf(geometry.empty() ? nullptr : InstanceHolding(geometry));
}

// Those from above, from the right and from the front come first.
std::vector<QORMathVector> AxesOf(const QORMathTransformation& part) {
  std::vector<QORMathVector> axes;
  for (const QORMathVector& each : {QORMathK, QORMathI, -QORMathJ, -QORMathK, -QORMathI, QORMathJ})
    axes.push_back(part * each);
  return axes;
}

DimensionFigure DemandOf(Feature& annotation) {
  const DimensionFigure demand = zeq::DemandOnPlane(annotation);
  return demand.NearestNormal(QORMathK) ? demand : DemandOfMiddle(annotation);
}

// What lies in the plane itself is where the section cuts.
bool LooksAwayBehind(const QORMathPlane& plane, Feature& ttrs) {
  return std::ranges::all_of(ShapesOf(ttrs), [&](const Shape& shape) {
    return !QORIsNoLength(plane.DepthOf(shape.Centre())) && !IsTurnedTowards(shape, plane.GetNormal(), NearlyAcross);
  });
}

}  // namespace

ReadableSide ReadableSide::Of(Feature* annotation, const QORMathVector& towardsViewer) {
  Feature* support = annotation ? zeq::MainSupportOf(*annotation) : nullptr;
  return {.support = support,
          .demand = annotation ? DemandOf(*annotation) : DimensionFigure(),
          .towardsViewer = towardsViewer,
          .axes = AxesOf(PlacementOfPartUnder(support))};
}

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
  return demand.Suits(zeq::PlaneOfView(view).GetNormal()) && !IsHiddenIn(view);
}

bool ReadableSide::Suits(const QORMathVector& normal) const {
  return demand.Suits(normal) && CountHidden(normal, true) <= CountHidden(Normal());
}

bool ReadableSide::IsHiddenIn(const Feature& view) const {
  const std::ptrdiff_t hidden = CountHiddenIn(view);
  return hidden > 0 && hidden > CountHidden(Normal());
}

// A section has cut away what lies before its plane, and shows all the rest. One along a profile has further planes.
std::ptrdiff_t ReadableSide::CountHiddenIn(const Feature& view) const {
  const QORMathPlane plane = zeq::PlaneOfView(view);
  if (!IsSection(*view.Get(zeq::DraftingView))) return CountHidden(plane.GetNormal(), true);
  if (!support || !view.PointedAtBy(zeq::ComponentViews).empty()) return 0;
  Feature& member = *TypicalMemberOf(support);
  return LiesBefore(plane, member) || LooksAwayBehind(plane, member);
}

// Of a pattern, the first member stands for all. What measures nothing can be read on any of its surfaces.
std::ptrdiff_t ReadableSide::CountHidden(const QORMathVector& side, bool evenWithin) const {
  if (!support) return 0;
  const std::vector<bool> seen = SurfacesSeenFrom(side, *TypicalMemberOf(support), evenWithin);
  const std::ptrdiff_t hidden = std::ranges::count(seen, false);
  return SuitsEverywhere() && hidden < std::ssize(seen) ? 0 : hidden;
}

}  // namespace host
