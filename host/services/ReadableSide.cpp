#include "services/ReadableSide.h"

#include <algorithm>

#include "annotation/ViewPlanes.h"
#include "constructed/ConstructedStore.h"
#include "drafting/DrawingDepth.h"
#include "geometry/ProductStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/SeenFace.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// The surfaces that the parts leave nothing to be seen of from that side. What is constructed counts as what it is
// built on.
std::ptrdiff_t CountHiddenFrom(const QORMathVector& side, Feature& ttrs) {
  std::ptrdiff_t hidden = 0;
  for (const Feature* rge : RGEsOf(ttrs)) {
    const Referent referent = Referent::Of(*rge);
    const QORMathVector inPart = PlacementOf(referent.instance).Inverse() * side;
    for (Feature* element : referent.elements) {
      const Feature* whole = element->Ancestor(ConstructedType);
      Feature* source = (whole ? whole : element)->Get(constructed::Source);
      hidden += source ? CountHiddenFrom(side, *source) : !IsSeenFrom(*element, inPart);
    }
  }
  return hidden;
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

bool ReadableSide::Admits(const Feature& view) const {
  const QORMathVector normal = zeq::PlaneOfView(view).GetNormal();
  if (!demand.Suits(normal)) return false;
  const bool isViewersSide = normal * towardsViewer > -QORFunctionEpsg();
  if (isViewersSide && SuitsEverywhere()) return true;
  const std::ptrdiff_t hidden = CountHiddenIn(view);
  return hidden == 0 || hidden <= CountHidden(-normal);
}

bool ReadableSide::Prefers(const Feature& view) const {
  if (!Admits(view)) return false;
  const std::ptrdiff_t hidden = CountHiddenIn(view);
  return hidden == 0 || hidden <= CountHidden(Normal());
}

// A section has cut away what lies before the geometry.
std::ptrdiff_t ReadableSide::CountHiddenIn(const Feature& view) const {
  return IsSection(*view.Get(zeq::DraftingView)) ? 0 : CountHidden(zeq::PlaneOfView(view).GetNormal());
}

// Of a pattern, the first member stands for all.
std::ptrdiff_t ReadableSide::CountHidden(const QORMathVector& side) const {
  return support ? CountHiddenFrom(side, *TypicalMemberOf(support)) : 0;
}

}  // namespace host
