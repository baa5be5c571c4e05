/*
 * Answers questions about views and their supports, and carries out steps that view commands
 * share. A support becomes a plane by way of its first geometry. A new view is made active in its
 * set before the displays and the view filter are brought up to date, and a refused transfer is
 * explained by asking the view services for one obstacle after the other.
 */
#include "QORZEQViewToolbox.h"

#include "QORZEQAnnotationHelpers.h"
#include "annotation/ViewModelServices.h"
#include "component/Catalogues.h"
#include "component/Errors.h"
#include "component/Text.h"
#include "geometry/Geometry.h"
#include "geometry/Product.h"
#include "geometry/Sketch.h"
#include "services/Placement.h"
#include "services/UIResources.h"
#include "services/ViewServices.h"
#include "ttrs/SupportPlane.h"
#include "workbench/ChangeViewSupport.h"

namespace {

// An axis system may be reached through a connector, so the designated element is tested when
// there is a connector.
bool IsAxisSystem(QORBaseUnknown* element) {
  const QORIConnector_var connector = element;
  return Is<QORIMf3DAxisSystem>(connector ? connector->GetDesignatedElement() : QORBaseUnknown_var(element));
}

// Names those that keep the others back, and says what to do; empty when the reason lies elsewhere.
QORUnicodeString ReasonOfRefusal(QORIZEQView* view, QORIZEQList* annotations) {
  // The order counts: the first obstacle that holds back at least one annotation gives the
  // message, and later ones go unmentioned. With two annotations bound to their view and one
  // master that stays, the text names the two.
  constexpr std::pair<QORTransferObstacle, const char*> Reasons[] = {
      {QORBoundToItsView, "BoundToItsView"}, {QORSizeUnreadable, "SizeUnreadable"}, {QORMasterStays, "MasterStays"}};
  const auto services = QORService<QORIZEQViewServices>();
  if (!services) return {};
  for (const auto& [obstacle, key] : Reasons) {
    QORIZEQList_var refused;
    services->GetRefused(view, annotations, obstacle, refused.Out());
    std::vector<std::string> names;
    for (const QORIAlias_var each : ItemsOf(refused)) names.push_back(each->GetAlias().Utf8());
    const QORUnicodeString parameters[] = {host::Join(names, ", "), QORIAlias_var(view)->GetAlias()};
    if (!names.empty()) return QORMsgCatalog::BuildMessage("QORZEQDisplayError", key, parameters, 2);
  }
  return {};
}

}  // namespace

std::optional<QORMathPlane> QORZEQViewToolbox::GetSupportPlane(QORITTRS* support, bool facingViewer) {
  const QORBaseUnknown_var element = QORZEQFirstGeometryOf(support);
  QORMathPlane plane;
  if (FAILED(QORDbcMath::GetPlaneFromSupport(element, plane))) return std::nullopt;
  if (IsAxisSystem(element)) return plane;

  // The plane is turned first and gets its origin afterwards; an axis system has already left with
  // its own origin and axes.
  if (const auto services = QORService<QORIZEQViewServices>(); services && facingViewer) services->OrientPlane(plane);
  return WithModelOrigin(plane);
}

// For the plane z = 5 with origin (10, 20, 5) the new origin is (0, 0, 5); the plane itself stays
// the same.
QORMathPlane QORZEQViewToolbox::WithModelOrigin(QORMathPlane plane) {
  plane.SetOrigin(plane.Project(QORMathO));
  return plane;
}

bool QORZEQViewToolbox::IsSketchLine(QORBaseUnknown* line) {
  // What counts is the feature behind the line, which must be a sketch.
  return Is<QORLine>(line) && Is<QORISketch>(Ask(line, &QORIBRepAccess::GetFeature));
}

bool QORZEQViewToolbox::IsOnAxisSystem(QORIZEQView* view) {
  const auto services = QORComponent<QORIZEQViewModelServices>(QORIZEQViewModelServices::ComponentName);
  int flag = 0;
  return services && SUCCEEDED(services->IsOnAxisSystem(view, &flag)) && flag;
}

bool QORZEQViewToolbox::IsSupportChangeAvailable(QORIZEQView* view) {
  const QORIV7KChangeViewSupport_var change = view;
  bool available = false;
  return change && SUCCEEDED(change->IsSupportChangeAvailable(available)) && available;
}

bool QORZEQViewToolbox::GetSetFlag(QORIXOVSet* set) {
  int flag = 0;
  QORMathTransformation placement;
  return set && SUCCEEDED(set->GetFlagAndTransformation(&flag, &placement)) && flag;
}

// The set must allow it in both cases. An extraction view needs nothing more; another view must
// accept a change of support and not lie on an axis system.
bool QORZEQViewToolbox::IsNormalInvertible(QORIZEQView* view) {
  return GetSetFlag(Ask(view, &QORIZEQView::GetSet)) &&
         (Is<QORIZEQExtractionView>(view) || (IsSupportChangeAvailable(view) && !IsOnAxisSystem(view)));
}

void QORZEQViewToolbox::ShowNewView(QORIZEQView* view) {
  const QORIXOVSet_var set = Ask(view, &QORIZEQView::GetSet);
  // Read before the new view becomes active; afterwards the set would name the new view, and the
  // old one would keep its active look.
  const QORIZEQDisplayUpdate_var former = Ask(set, &QORIXOVSet::GetActiveView);
  if (set) set->SetActiveView(view);
  if (former) {
    former->Refresh(0);
    former->Redisplay();
  }
  if (const QORIZEQDisplayUpdate_var display = view) {
    display->Show();
    display->Build();
  }
  if (const auto filter = QORService<QORIZEQViewFilter>()) filter->Refresh();
}

void QORZEQViewToolbox::ShowRefusal(QORIZEQView* view, QORIZEQList* annotations) {
  const QORError error(ReasonOfRefusal(view, annotations));
  // An empty message is passed on as null.
  QORZEQDisplayError::Display(error.GetNLSMessage().IsEmpty() ? nullptr : &error);
}

void QORZEQViewToolbox::ForceUpdate(QORBaseUnknown* feature) {
  const QORISpecUpdate_var update = feature;
  if (!update) return;
  // Takes away the up-to-date mark first, so that the update has a reason to run.
  update->SetUpToDate(0);
  QORXHContext::Run([&] { update->Update(); });
}
