#include "annotation/PlaneDemand.h"
#include "annotation/SetStore.h"
#include "annotation/View.h"
#include "annotation/ViewPlanes.h"
#include "command/Editor.h"
#include "command/InWork.h"
#include "component/Registration.h"
#include "drafting/Passage.h"
#include "geometry/ProductStore.h"
#include "services/Placement.h"
#include "services/WhereSeen.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"
#include "visual/Viewer.h"

namespace host {
namespace {

using namespace zeq;

// From the coordinates of the set to those of the product shown, through the instance in which the user has picked, or
// else the one in work if that is one of its.
QORMathTransformation PlacementShown(Feature& set) {
  const QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  if (!editor || editor->GetDocument() == set.Document()) return {};
  const QORPathElement_var seen = QORContextWhereSeen(&set), path = seen ? seen : PathThroughWork(&set);
  return path ? PlacementOf(*path) : QORMathTransformation();
}

// From the coordinates of the part on which the annotation stands to those of its set.
QORMathTransformation PlacementOfPartUnder(const Feature* annotation) {
  Feature* support = annotation ? MainSupportOf(*annotation) : nullptr;
  Features geometry;
  for (const Feature* rge : support ? RGEsOf(*support) : Features())
    if (Feature* element = rge->Get(RGEElement)) geometry.push_back(element);
  return PlacementOf(geometry.empty() ? nullptr : InstanceHolding(geometry));
}

// Of the part's axes that suit as a normal. The zero vector when none of them points there.
QORMathVector NearestAxisTo(const QORMathVector& wanted, const QORMathTransformation& part,
                            const DimensionFigure& demand = {}) {
  QORMathVector nearest;
  for (const QORMathVector& each : {QORMathK, QORMathI, QORMathJ, -QORMathK, -QORMathI, -QORMathJ})
    if (const QORMathVector axis = part * each; demand.Suits(axis) && (axis - nearest) * wanted > QORFunctionEpsg())
      nearest = axis;
  return nearest;
}

// The plane's first direction is the axis of the part that points most to the viewer's right, so that views are square
// to the part where they can be.
QORMathPlane UprightPlane(const QORMathPoint& through, const QORMathVector& normal, const QORMathPlane& screen,
                          const QORMathTransformation& part) {
  const auto inPlane = [&](const QORMathVector& each) { return each - normal * (each * normal); };
  QORMathVector right = screen.GetSecondDirection() ^ normal;
  if (right.Norm() < QORFunctionEpsg()) right = screen.GetFirstDirection();
  right = inPlane(NearestAxisTo(right, part)).Normalized();
  return {QORMathO + normal * ((through - QORMathO) * normal), right, normal ^ right};
}

// Views from below count as that, too.
bool IsOnItsHead(const QORMathPlane& plane) {
  const double up = plane.GetSecondDirection() * QORMathK;
  return up < -QORFunctionEpsg() || (up < QORFunctionEpsg() && plane.GetNormal() * QORMathK < -QORFunctionEpsg());
}

// The hole whose wall holds the point.
std::optional<Shape> HoleAt(const Feature& annotation, const QORMathPoint& point) {
  Feature* support = MainSupportOf(annotation);
  for (const Shape& shape : support ? ShapesOf(*support) : std::vector<Shape>())
    if (shape.IsRoundHole() && shape.Holds(point)) return shape;
  return std::nullopt;
}

// From the point, an arrow would come through the hole: on the other side of that.
QORMathPoint AcrossHole(const Shape& hole, const QORMathPlane& plane, const QORMathPoint& point) {
  return BesideAxis(hole, plane, point + (hole.Axis().Project(point) - point) * 2);
}

// On a flat ring: to the right of its hole, which a leader that runs up from there doesn't cross. Where the ring is
// seen as a line, before or behind the middle of that an arrow would seem to end in what stands there.
QORMathPoint BesideHoleOf(const Shape& face, const QORMathPlane& plane, const QORMathPoint& point) {
  const QORMathVector off = point - face.Centre();
  const bool isLine = IsSeenAsLine(face, plane);
  if (isLine && std::abs(off * plane.GetNormal()) < QORFunctionEpsg()) return point;
  const QORMathVector side = isLine ? AlongLineSeen(face, plane) : plane.GetFirstDirection();
  const QORMathPoint beside = face.Centre() + side * off.Norm();
  return face.Is(Shape::Kind::Plane) && face.Holds(beside) ? beside : point;
}

// Where the user has left the point open: one that the view shows.
QORPickData PickSeenIn(const QORMathPlane& plane, Feature& surface, const std::optional<Shape>& hole,
                       const QORPickData& pick) {
  const std::vector<Shape> shapes = ShapesOf(surface);
  const Shape* shape = NearestOf(shapes, pick.point);
  if (!shape) return pick;
  const QORMathPoint wanted =
      hole ? AcrossHole(*hole, plane, pick.point) : BesideHoleOf(*shape, plane, BesideAxis(*shape, plane, pick.point));
  const QORMathPoint seen = ClearInSight(surface, wanted, plane);
  return QORIsNoLength(seen.DistanceTo(pick.point)) ? pick : PickAt(*NearestOf(shapes, seen), seen);
}

// Whether the user looks at the flat faces of the annotation, and the view at their backs: what is written there would
// seem to mean what lies over them.
bool ShowsBackOf(const Feature& annotation, const Feature& view, const QORMathVector& towardsViewer) {
  Feature* support = MainSupportOf(annotation);
  const std::vector<Shape> faces = support ? ShapesOf(*support) : std::vector<Shape>();
  return !faces.empty() && std::ranges::all_of(faces, [&](const Shape& face) {
    if (!face.Is(Shape::Kind::Plane)) return false;
    const QORMathVector outward = face.OutwardAt(face.Centre());
    return outward * towardsViewer > QORFunctionEpsg() &&
           (outward + PlaneOfView(view).GetNormal()).Norm() < QORFunctionEpsg();
  });
}

// That of a copy: there it is read beside what it was copied from.
Feature* ViewOfSource(const Feature& set, const Feature& copy) {
  const Feature* source = Feature::Of(copy.Get(TemporaryLink), DrawingType);
  const Feature* view = source ? Feature::Of(source->Father(), DraftingViewType) : nullptr;
  return view ? FindView(set, view->Get(DraftingPlane)) : nullptr;
}

}  // namespace

class ViewSearch : public QORIZEQViewSearch {
public:
  ViewSearch() {
    if (QORViewer* viewer = QORViewer::GetSelectedViewer())
      SetViewpoint(viewer->GetMain3DViewpoint()->GetSightDirection(), viewer->GetMain3DViewpoint()->GetUpDirection());
  }

  HRESULT SetAnnotation(QORIZEQ* annotation) override {
    annotation_ = annotation;
    return OkIf(Set());
  }
  void SetPickData(const QORPickData& pick) override { pick_ = pick; }
  void SetCompanion(QORIZEQ* companion) override { companion_ = companion; }
  void SetViewpoint(const QORMathVector& sight, const QORMathVector& up) override {
    screen_ = {QORMathO, sight ^ up, up};
  }

  HRESULT Search() override {
    Feature* set = Set();
    if (!set) return E_FAIL;
    const QORMathPlane screen = ScreenIn(*set);
    const Feature* annotation = Feature::Of(annotation_);
    const DimensionFigure demand = DemandOnPlane(*annotation);
    view_ = BestView(*set, demand, screen.GetNormal());
    created_ = !view_;
    if (created_) view_ = &CreateView(*set, PlaneFor(annotation, demand, screen), QORZEQFrontView);
    return set->Get(ActiveView) ? S_OK : QORIXOVSet_var(set)->SetActiveView(view_);
  }

  HRESULT LayView(QORIZEQView* view, QORIZEQ* annotation) override {
    const Feature *laid = Feature::Of(view), *shown = Feature::Of(annotation);
    Feature* definition = laid ? laid->Get(DraftingView) : nullptr;
    if (!definition) return E_FAIL;
    const DimensionFigure demand = shown ? DemandOnPlane(*shown) : DimensionFigure();
    const QORMathPlane screen = ScreenIn(*laid->Father()), facing = PlaneFor(shown, {}, screen);
    const QORMathPlane plane = demand.Suits(facing.GetNormal()) ? facing : PlaneFor(shown, demand, screen);
    if (FindView(*laid->Father(), plane) == laid) return S_FALSE;
    host::LayView(*definition, plane);
    return S_OK;
  }

  QORMathPlane PlaneFacingViewer(QORIXOVSet* set) override {
    Feature* owner = Feature::Of(set);
    return PlaneFor(nullptr, {}, owner ? ScreenIn(*owner) : screen_);
  }

  QORMathPlane PlaneAcross(const QORMathVector& direction) override {
    return PlaneFor(Feature::Of(annotation_), {.across = direction}, Set() ? ScreenIn(*Set()) : screen_);
  }

  HRESULT GetView(QORIZEQView** view, unsigned char* created) override {
    GiveValue(created, created_);
    return Give(view, view_);
  }

  HRESULT GetPlacement(QORPlace& place) override {
    const Feature* view = Feature::Of(view_);
    const Feature* annotation = Feature::Of(annotation_);
    if (!view || !annotation) return E_FAIL;
    const QORMathPlane plane = PlaneOfView(*view);
    const QORPickData pick = PickIn(plane, *annotation);
    place = {view->Get(DraftingView), DepthOf(pick.point, plane, *annotation), plane.To2D(pick.point)};

    if (Feature* support = MainSupportOf(*annotation); support && pick.side == QORPickData::Axis)
      place.direction = WayOffEdge(*support, pick.point, plane).value_or(place.direction);
    const QORMathVector2D outward = plane.To2D(pick.direction);
    if (pick.side != QORPickData::OutwardNormal || outward.Norm() < QORFunctionEpsg()) return S_OK;
    place.direction = outward.Normalized();
    // From within, the arrow would come through the hole to its far side.
    if (HoleAt(*annotation, pick.point)) place.direction = -place.direction;
    return S_OK;
  }

private:
  QORMathPlane ScreenIn(Feature& set) const { return PlacementShown(set).Inverse() * screen_; }

  QORMathPlane PlaneFor(const Feature* annotation, const DimensionFigure& demand, const QORMathPlane& screen) const {
    const QORMathTransformation part = PlacementOfPartUnder(annotation);
    const QORMathVector wanted = demand.NearestNormal(screen.GetNormal()).value_or(screen.GetNormal());
    const QORMathVector axis = NearestAxisTo(wanted, part, demand);
    const QORMathVector normal = axis.Norm() > 0 ? axis : wanted;
    const QORMathPlane plane = UprightPlane(pick_.point, normal, screen, part);
    // Edge-on to the viewer, both sides are as good, but from one of them the part stands on its head.
    const bool isEitherSide = normal.IsParallel(screen.GetSecondDirection());
    return isEitherSide && IsOnItsHead(plane) ? UprightPlane(pick_.point, -normal, screen, part) : plane;
  }

  // A roughness symbol stands on its surface, so it goes to where that meets the plane.
  QORPickData PickIn(const QORMathPlane& plane, const Feature& annotation) const {
    Feature* surface = MainSupportOf(annotation);
    const auto hole = pick_.isClicked ? std::nullopt : HoleAt(annotation, pick_.point);
    if (!annotation.Is(RoughnessType))
      return surface && !pick_.isClicked ? PickSeenIn(plane, *surface, hole, pick_) : pick_;
    const auto met = surface ? FootholdInPlane(*surface, plane, pick_.point) : std::nullopt;
    if (met) return *PickDataOf(*surface, (pick_.isClicked ? OnMaterial : ClearInSight)(*surface, *met, plane));
    return hole ? PickAt(*hole, BesideAxis(*hole, plane, pick_.point)) : pick_;
  }

  static double DepthOf(const QORMathPoint& point, const QORMathPlane& plane, const Feature& annotation) {
    const double depth = plane.DepthOf(point);
    Feature* support = MainSupportOf(annotation);
    return std::abs(depth) < QORFunctionEpsg() || (support && HoldsPoint(*support, plane.Project(point))) ? 0 : depth;
  }

  Feature* Set() const { return Feature::Of(annotation_) ? Feature::Of(annotation_)->Father() : nullptr; }

  Feature* BestView(const Feature& set, const DimensionFigure& demand, const QORMathVector& towardsViewer) const {
    const auto suits = [&](const Feature* view) {
      return view && view->Get(DraftingView) && demand.Suits(PlaneOfView(*view).GetNormal());
    };
    const auto isReadable = [&](const Feature* view) {
      return suits(view) && !ShowsBackOf(*Feature::Of(annotation_), *view, towardsViewer);
    };
    if (Feature* together = companion_ ? ViewOf(*Feature::Of(companion_)) : nullptr; suits(together)) return together;
    for (Feature* read : {set.Get(ActiveView), ViewOfSource(set, *Feature::Of(annotation_))})
      if (isReadable(read)) return read;
    const auto facing = [&](const Feature* view) { return PlaneOfView(*view).GetNormal() * towardsViewer; };
    Feature* best = nullptr;
    for (Feature* view : set.Items(Views))
      if (isReadable(view) && (!best || facing(view) > facing(best) + QORFunctionEpsg())) best = view;
    return best;
  }

  QORIZEQ_var annotation_, companion_;
  QORPickData pick_;
  QORMathPlane screen_;  // the viewer's right and up
  QORIZEQView_var view_;
  bool created_ = false;
};
QOR_SERVICE(ViewSearch, QORIZEQViewSearch)

}  // namespace host
