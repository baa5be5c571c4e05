#include "QORZEQEnhancedLeader.h"

#include <algorithm>
#include <ranges>

#include "QORZEQLeaderToolbox.h"
#include "QORZEQViewToolbox.h"
#include "component/Catalogues.h"
#include "component/Errors.h"
#include "component/Settings.h"
#include "component/Text.h"
#include "dialog/Windows.h"
#include "geometry/Geometry.h"
#include "model/Path.h"
#include "services/CreationBase.h"
#include "services/UIResources.h"
#include "services/ViewServices.h"

namespace {

constexpr double SecondTryOffset = 10;

bool LiesIn(const QORMathPoint& point, const QORMathPlane& plane) {
  return plane.DistanceTo(point) <= QORGetDefaultTolerance().distance;
}

QORMathPlane PlaneOfSetView(const QORIZEQView_var& view) {
  QORMathPlane plane;
  view->GetPlane(&plane);
  return plane;
}

}  // namespace

std::optional<QORMathPoint2D> QORZEQEnhancedLeader::Reach(const QORMathPoint& end, const QORPathElement& picked) {
  // Another annotation is reached by taking its depth.
  const bool mayMove = QORGetEnv("QOR_XOV_M61_ADDLEADER") && !picked.Find<QORIZEQ>();
  if (mayMove && !LiesIn(end, OwnPlane()) && !MoveIntoPlaneOf(end, picked)) return std::nullopt;
  return OwnPlane().To2D(end);
}

bool QORZEQEnhancedLeader::MoveIntoPlaneOf(const QORMathPoint& end, const QORPathElement& picked) {
  constexpr int Question = QORDlgNfyWarning + QORDlgNfyOKCancel, Warning = 0x8100000;
  const std::optional<Home> home = FindEnhancedLeaderPlane(end, picked);
  if (!home) AskEnhancedLeader("AddEnhancedLeaderNoPlane", Warning);
  return home && AskEnhancedLeader("AddEnhancedLeaderViewPlane", Question) && MoveTo(*home);
}

// A view's own plane is best, then the picked face, then a plane that is made for the purpose.
std::optional<QORZEQEnhancedLeader::Home> QORZEQEnhancedLeader::FindEnhancedLeaderPlane(
    const QORMathPoint& end, const QORPathElement& picked) const {
  const auto views = ItemsOf(Ask(Ask(annotation_, &QORIZEQ::GetSet), &QORIXOVSet::GetViewList));
  for (const QORIZEQView_var view : views)
    if (const QORMathPlane plane = PlaneOfSetView(view); LiesIn(end, plane) && HoldsLeaderEnds(plane))
      return Home{plane, view};

  std::optional<QORMathPlane> plane = GetPickedPlane(picked);
  if (!plane || !HoldsLeaderEnds(*plane))
    plane = PlaneThroughEnds(end, views.empty() ? QORMathPlane() : PlaneOfSetView(views.back()));
  if (!plane || !HoldsLeaderEnds(*plane)) return std::nullopt;

  for (const QORIZEQView_var view : views)
    if (PlaneOfSetView(view).GetNormal().IsParallel(plane->GetNormal())) return Home{*plane, view};
  return Home{*plane, nullptr};
}

std::optional<QORMathPlane> QORZEQEnhancedLeader::GetPickedPlane(const QORPathElement& picked) const {
  QORPlane_var face;
  if (const auto surface = picked.Find<QORSurface>())
    QORXHContext::Run([&] { face = surface->ComputeCanonicalSurface(); });
  QORMathPlane plane;
  QORMathTransformation intoProduct;
  if (!face || FAILED(face->GetMathPlane(plane))) return std::nullopt;
  QORD2iV7KContextToolbox::GetMechPartToContextTransfo(&picked, intoProduct);
  return QORZEQCmdCreationBase::IntoDocumentOf(annotation_, picked) * intoProduct * plane;
}

std::optional<QORMathPlane> QORZEQEnhancedLeader::PlaneThroughEnds(const QORMathPoint& end,
                                                                   QORMathPlane withoutLeaders) const {
  const std::vector<QORMathPoint> ends = LeaderEnds();
  withoutLeaders.SetOrigin(end);
  if (ends.empty()) return withoutLeaders;

  const QORMathPlane own = OwnPlane();
  const QORMathPoint beside = own.GetOrigin() + own.GetFirstDirection() * SecondTryOffset;
  QORMathPlane plane;
  if (ends.size() == 1 ? plane.Set(own.GetOrigin(), ends[0], end) : plane.Set(ends[0], ends[1], end)) return plane;
  if (ends.size() <= 2 ? plane.Set(beside, ends[0], end) : plane.Set(ends[2], ends[1], end)) return plane;
  return std::nullopt;
}

std::vector<QORMathPoint> QORZEQEnhancedLeader::LeaderEnds() const {
  QORListValQORBaseUnknown_var leaders;
  if (const QORIDrwEltWithLeader_var drawing = annotation_) drawing->GetLeaders(&leaders);
  std::vector<QORMathPoint> ends;
  for (const QORIDrwLeader_var leader : leaders)
    if (QORMathPoint2D end; SUCCEEDED(leader->GetPoint(1, &end))) ends.push_back(OwnPlane().To3D(end));
  return ends;
}

// The first leader is left to find its geometry again from the new plane.
bool QORZEQEnhancedLeader::HoldsLeaderEnds(const QORMathPlane& plane) const {
  const std::vector<QORMathPoint> ends = LeaderEnds();
  return std::ranges::all_of(ends | std::views::drop(1), [&](const QORMathPoint& end) { return LiesIn(end, plane); });
}

QORMathPlane QORZEQEnhancedLeader::OwnPlane() const {
  QORMathPlane plane;
  annotation_->GetPlane(&plane);
  return plane;
}

bool QORZEQEnhancedLeader::AskEnhancedLeader(const char* key, int style) const {
  const auto text = [&](const char* part) {
    return QORMsgCatalog::BuildMessage(catalogue_, host::Concat(catalogue_, ".", key, ".", part).c_str());
  };
  return QORDlgNotify::Show("WarningAddLeaderEnhancement", style, text("Message"), text("Title")) == QORDlgNotify::OK;
}

bool QORZEQEnhancedLeader::MoveTo(Home home) {
  const auto services = QORService<QORIZEQViewServices>();
  const QORIZEQViewFactory_var factory = Ask(annotation_, &QORIZEQ::GetSet);
  if (!services || !factory) return false;
  if (!home.view) {
    if (newView_ == FacingViewer) services->OrientPlane(home.plane);
    if (FAILED(factory->CreateView(home.view.Out(), home.plane, QORZEQFrontView))) return false;
    QORShowNew(home.view);
  }

  const QORIZEQList_var annotations = QORCreateQORIZEQList({annotation_});
  int refused = 0;
  if (FAILED(services->TransferAnnotations(home.view, annotations, &refused)) || refused) {
    QORZEQViewToolbox::ShowRefusal(home.view, annotations);
    return false;
  }
  QORZEQLeaderToolbox::SetDepthWithSlaves(annotation_, PlaneOfSetView(home.view).DepthOf(home.plane.GetOrigin()));
  QORZEQUIResourcesServices::UpdateManagement(annotation_, nullptr);
  return true;
}
