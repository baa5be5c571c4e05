#include "annotation/ViewPlanes.h"

#include "annotation/ExtractionViews.h"
#include "annotation/View.h"
#include "drafting/LayView.h"
#include "geometry/WireframeStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/SupportPlane.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

// The element or connector that the view stands on; null when it has none, or has lost it.
Feature* GeometryUnder(const Feature& view) {
  Feature* support = MainSupportOf(view);
  return support && !HasLostGeometry(*support) ? RGEsOf(*support).front()->Get(RGEElement) : nullptr;
}

bool IsAxisSystem(Feature* geometry) {
  return geometry && Referent::Behind(geometry).elements.front()->Is(AxisSystemType);
}

std::optional<QORMathPlane> SupportPlaneOf(const Feature& view) {
  Feature* geometry = GeometryUnder(view);
  QORMathPlane plane;
  if (FAILED(QORDbcMath::GetPlaneFromSupport(geometry, plane))) return std::nullopt;
  if (!IsAxisSystem(geometry)) plane.SetOrigin(plane.Project(QORMathO));
  return plane;
}

// How the plane of a view's support has moved since the view saw it last, and where it is now.
struct MoveOfSupport {
  QORMathTransformation move;
  QORMathPlane now;
};

std::optional<MoveOfSupport> MoveOfSupportOf(const Feature& view) {
  const std::optional<QORMathPlane> now = view.Get(LinkToSupport) ? SupportPlaneOf(view) : std::nullopt;
  if (!now) return std::nullopt;
  const std::vector<QORMathPlane> seen = view.Get(SupportPlaneSeen);
  return MoveOfSupport{{QORMathAxis(seen.empty() ? PlaneOfView(view) : seen.front()), QORMathAxis(*now)}, *now};
}

}  // namespace

QORMathPlane PlaneOfView(const Feature& view) {
  const Feature* drafting = view.Get(DraftingView);
  return drafting ? drafting->Get(DraftingPlane) : QORMathPlane();
}

Features DrawingsIn(const Feature& view) {
  const Feature* drafting = view.Get(DraftingView);
  return drafting ? drafting->Get(DrawingsOfView) : Features();
}

Feature* FindView(const Feature& set, const QORMathPlane& plane) {
  const auto isAlong = [&](const Feature* view) {
    const QORMathPlane own = view ? PlaneOfView(*view) : QORMathPlane();
    return view && own.GetFirstDirection().GetAngleTo(plane.GetFirstDirection()) < QORFunctionEpsg() &&
           own.GetSecondDirection().GetAngleTo(plane.GetSecondDirection()) < QORFunctionEpsg();
  };
  if (isAlong(set.Get(ActiveView))) return set.Get(ActiveView);
  const auto views = set.Items(Views);
  const auto newest = std::find_if(views.rbegin(), views.rend(), isAlong);
  return newest == views.rend() ? nullptr : ViewToDrawIn(*newest);
}

void MoveView(Feature& view, const QORMathPlane& plane) {
  if (Feature* drafting = view.Get(DraftingView)) LayView(*drafting, plane);
}

void TakeViewAlong(Feature& view, const QORMathPlane& plane) {
  if (Feature* drafting = view.Get(DraftingView)) TakeAlong(*drafting, plane);
}

void InvertView(Feature& view) { MoveView(view, SeenFromBehind(PlaneOfView(view))); }

bool IsLinkedToAxisSystem(const Feature& view) { return view.Get(LinkToSupport) && IsAxisSystem(GeometryUnder(view)); }

void NoteSupportPlane(Feature& view) {
  if (const auto plane = SupportPlaneOf(view)) view.Set(SupportPlaneSeen, {*plane});
}

void LayOnSupport(Feature& view) {
  const auto support = MoveOfSupportOf(view);
  if (!support) return;
  view.Set(SupportPlaneSeen, {support->now});
  if (!support->move.IsIdentity()) MoveView(view, support->move * PlaneOfView(view));
}

void LayOnSupport(Feature& view, Feature& support, const QORMathPlane& plane) {
  view.Set(Supports, {&support});
  view.Set(LinkToSupport, true);
  NoteSupportPlane(view);
  MoveView(view, plane);
}

void FollowSupport(Feature& view) {
  const auto support = MoveOfSupportOf(view);
  if (!support) return;
  if (!support->move.IsIdentity() || view.Get(SupportPlaneSeen).empty()) view.Set(SupportPlaneSeen, {support->now});
  if (!support->move.IsIdentity()) TakeViewAlong(view, support->move * PlaneOfView(view));
}

}  // namespace host::zeq
