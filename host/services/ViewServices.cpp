/*
 * Carries out requests on annotation views by finding the feature behind the interface and leaving
 * the work on the model to the `zeq` functions. Changes to a view's plane or display area go
 * through Modify, which writes first and announces afterwards. Activating and displaying also act
 * on the session and the viewer. Two sets of axes are in use: DisplayView needs the plane in the
 * product shown, OrientPlane needs the screen in the part in work.
 */
#include "services/ViewServices.h"

#include <algorithm>

#include "annotation/ExtractionViews.h"
#include "annotation/SetStore.h"
#include "annotation/ViewPlanes.h"
#include "annotation/ViewTransfer.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "drafting/LayView.h"
#include "geometry/ProductStore.h"
#include "services/ContextServices.h"
#include "services/Placement.h"
#include "visual/Viewer.h"

namespace {

using namespace host;

// Null stands for no view feature; Modify and others turn it into E_FAIL before they dereference
// it.
Feature* ViewBehind(QORIZEQView* view) { return Feature::Of(view, zeq::ViewType); }

// From the view's part into the product shown, through the instance in which it is selected.
QORMathTransformation PlacementShown(QORIZEQView* view) {
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  // The selection is asked first: a part may be shown in several instances, and the path made from
  // the view alone can't tell which of them was picked.
  for (const QORPathElement_var& path : editor->GetCSO()->Paths())
    if (path->Find<QORIZEQView>() == view) return PlacementOf(*path);
  const QORPathElement_var path = QORPathOf(view);
  return path ? PlacementOf(*path) : QORMathTransformation();
}

// The viewer's right, up and backward directions, in the axes of the part in work.
QORMathPlane Screen() {
  QORViewer* viewer = QORViewer::GetSelectedViewer();
  const QOR3DViewpoint eye = viewer ? *viewer->GetMain3DViewpoint() : QOR3DViewpoint();
  QORMathTransformation context;
  if (const auto services = QORService<QORIZEQContextServices>()) services->GetContextTransformation(context);
  // With sight s and up u, s ^ u points right, and right ^ up gives -s, so the plane's normal
  // points back at the viewer.
  return context.Inverse() *
         QORMathPlane(QORMathO, eye.GetSightDirection() ^ eye.GetUpDirection(), eye.GetUpDirection());
}

}  // namespace

class QORZEQViewServices : public QORIZEQViewServices {
public:
  HRESULT ActivateView(QORIZEQView* view) override {
    const QORIXOVSet_var set = Ask(view, &QORIZEQView::GetSet);
    if (!set || FAILED(set->SetActiveView(view))) return E_FAIL;
    // Comes after SetActiveView has succeeded, so that a refused activation leaves the noted sight
    // and the filter alone.
    zeq::NoteSight(*zeq::ViewToDrawIn(ViewBehind(view)));
    if (const auto filter = QORService<QORIZEQViewFilter>()) filter->Refresh();
    return QORIZEQDisplayUpdate_var(view)->Refresh(0);
  }

  HRESULT DisplayView(QORIZEQView* view) override {
    QORViewer* viewer = QORViewer::GetSelectedViewer();
    if (!ViewBehind(view) || !viewer) return E_FAIL;
    // The viewer looks against the normal, with the plane's second direction up.
    const QORMathPlane plane = PlacementShown(view) * zeq::PlaneOfView(*ViewBehind(view));
    *viewer->GetMain3DViewpoint() = {-plane.GetNormal(), plane.GetSecondDirection()};
    return QORIZEQDisplayUpdate_var(view)->Show();
  }

  HRESULT CreateDisplayArea(QORIZEQView* view) override {
    return Modify(view, [](Feature& feature) { feature.Set(zeq::HasDisplayArea, true); });
  }
  HRESULT RemoveDisplayArea(QORIZEQView* view) override {
    return Modify(view, [](Feature& feature) { feature.Set(zeq::HasDisplayArea, false); });
  }

  HRESULT OrientPlane(QORMathPlane& plane) override {
    const QORMathPlane screen = Screen();
    // The sum of two cosines. For a plane that faces the screen it is 2 when upright, 0 after a
    // quarter turn and -2 upside down.
    const auto uprightness = [&](const QORMathPlane& each) {
      return each.GetFirstDirection() * screen.GetFirstDirection() +
             each.GetSecondDirection() * screen.GetSecondDirection();
    };
    // The flip comes before the turns, which keep the normal. A plane seen edge-on, within the
    // tolerance, isn't flipped.
    if (plane.GetNormal() * screen.GetNormal() < -QORFunctionEpsg()) plane = SeenFromBehind(plane);
    QORMathPlane turned = plane;
    // With the first direction up and the second to the left, the start scores 0 and the three
    // turns score -2, 0 and 2, so the last one is taken.
    for (int quarters = 1; quarters < 4; ++quarters) {
      turned = {turned.GetOrigin(), turned.GetSecondDirection(), -turned.GetFirstDirection()};
      // A turn must be better by more than the tolerance, so a tie keeps the earlier position and
      // the result doesn't flicker between two equal ones.
      if (uprightness(turned) > uprightness(plane) + QORFunctionEpsg()) plane = turned;
    }
    return S_OK;
  }

  HRESULT InvertNormal(QORIZEQView* view) override {
    return Modify(view, Is<QORIZEQExtractionView>(view) ? &zeq::InvertExtractionView : &zeq::InvertView);
  }

  HRESULT ApplyPlane(QORIZEQView* view, const QORMathPlane& plane) override {
    return Modify(view, [&](Feature& feature) { zeq::MoveView(feature, plane); });
  }

  HRESULT RetireView(QORIZEQView* view) override {
    const auto services = QORService<QORIZEQPlacement>();
    // The conditions must stay in this order, since DrawingsIn needs a feature that exists.
    return services && ViewBehind(view) && zeq::DrawingsIn(*ViewBehind(view)).empty() ? services->Delete(view) : E_FAIL;
  }

  HRESULT TransferAnnotations(QORIZEQView* view, QORIZEQList* annotations, int* refused) override {
    if (!ViewBehind(view) || !annotations) return E_FAIL;
    Feature& target = *zeq::ViewToDrawIn(ViewBehind(view));
    Features arriving = zeq::FeaturesOf(annotations);
    // What is in the target already has nowhere to go and must not count as refused.
    std::erase_if(arriving, [&](const Feature* each) { return zeq::ViewOf(*each) == &target; });
    const bool allWent = zeq::TransferToView(arriving, target);
    return GiveValue(refused, !allWent);
  }

  HRESULT GetRefused(QORIZEQView* view, QORIZEQList* annotations, QORTransferObstacle obstacle,
                     QORIZEQList** refused) override {
    if (!ViewBehind(view)) return E_FAIL;
    const Feature& target = *zeq::ViewToDrawIn(ViewBehind(view));
    // An obstacle that is neither of the first two is taken as QORMasterStays.
    const auto isKept = obstacle == QORBoundToItsView   ? zeq::IsBoundElsewhere
                        : obstacle == QORSizeUnreadable ? zeq::IsUnreadableIn
                                                        : zeq::HangsOutside;
    Features kept = zeq::FeaturesOf(annotations);
    // Annotations that have reached the target in the meantime drop out, so this can be asked
    // after a transfer.
    std::erase_if(kept, [&](const Feature* each) { return zeq::ViewOf(*each) == &target || !isKept(*each, target); });
    return zeq::GiveList(refused, kept);
  }

private:
  template <class Write>
  static HRESULT Modify(QORIZEQView* view, Write write) {
    Feature* feature = ViewBehind(view);
    if (!feature) return E_FAIL;
    // The change is complete before it is announced, so that whoever reacts to it reads the new
    // state.
    write(*feature);
    feature->Announce(Change::Modified);
    return S_OK;
  }
};

QOR_SERVICE(QORZEQViewServices, QORIZEQViewServices)
