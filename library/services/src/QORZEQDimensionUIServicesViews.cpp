// The views and annotation planes in which dimensions lie.

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQDimensionUIServices.h"
#include "QORZEQFactoryAdvancedBase.h"
#include "drafting/Dimension.h"
#include "services/LeaderServices.h"
#include "services/Placement.h"

namespace {

// Callers give both vectors a default before the call, since they don't test whether it found a
// viewpoint.
constexpr auto GetViewPointSightAndUpDirection = &QORZEQFactoryAdvancedBase::GetViewpointDirections;

// The answer can be `view` itself, so callers compare the two before they treat it as a former
// view.
QORIZEQView_var ActiveViewBeside(QORIZEQView* view) {
  return Ask(Ask(view, &QORIZEQView::GetSet), &QORIXOVSet::GetActiveView);
}

}  // namespace

HRESULT QORZEQDimensionUIServices::CheckAnnotationPlane(QORIZEQ* annotation, bool* valid, bool applyZ) {
  const QORIDrwDimDimension_var dimension = annotation;
  const auto drawings = QORService<QORIZEQLeaderServices>();
  double depth = 0;
  // Only S_OK counts: another success code such as S_FALSE fails too. On failure `valid` isn't
  // written, so the caller must set it to false beforehand.
  if (!dimension || !drawings || drawings->CheckPlane(dimension, &depth) != S_OK) return E_FAIL;
  if (valid) *valid = true;
  if (const QORIZEQDrawable_var drawable = annotation; drawable && applyZ) drawable->SetDepth(depth);
  return S_OK;
}

HRESULT QORZEQDimensionUIServices::FindWorkingView(QORIView** view) const {
  QORIProduct_var product;
  QORIXOVSet_var set;
  if (!view || !sets_ || FAILED(GetReferenceProductContext(product.Out()))) return E_FAIL;
  // A set that had to be made would have no view.
  sets_->GetSetOfProduct(product, QORIXOVSetAccess::FindOnly, set.Out(), nullptr);
  return Give(view, Ask(Ask(set, &QORIXOVSet::GetActiveView), &QORIZEQView::GetDraftingView));
}

// A given view is not replaced when its geometry yields no plane; the working view steps in only
// for null. `plane` may be used only when the answer isn't null.
QORIView_var QORZEQDimensionUIServices::ViewOrWorkingView(QORIView* given, QORMathPlane& plane) const {
  QORIView_var view = given;
  if (!view) FindWorkingView(view.Out());
  const QORIGenerSpec_var support = Ask(view, &QORIView::GetGeometry);
  return support && SUCCEEDED(support->GetPlane(&plane)) ? view : nullptr;
}

HRESULT QORZEQDimensionUIServices::SearchConvenientView(QORIZEQ* annotation, QORIZEQView** view, bool* created,
                                                        bool* activated, bool saveActive, const QORMathPoint* point) {
  if (!annotation || !view || !created || !activated) return E_FAIL;
  *created = *activated = false;
  const auto search = QORService<QORIZEQViewSearch>();
  if (!search) return E_FAIL;
  QORMathVector sight = QORMathI, up = QORMathK;
  GetViewPointSightAndUpDirection(sight, up);
  search->SetAnnotation(annotation);
  search->SetPickData({point ? *point : QORMathO, QORPickData::Axis, QORMathI});
  search->SetViewpoint(sight, up);
  QORIZEQView_var found;
  unsigned char isNew = 0;
  if (FAILED(search->Search()) || FAILED(search->GetView(found.Out(), &isNew)) || !found) return E_FAIL;

  *created = isNew;
  if (isNew) QORShowNew(found);
  // Read before ChangeActiveView, which replaces it. `activated` stays false when the set had no
  // active view at all, although `found` is then made the active one.
  if (const QORIZEQView_var former = ActiveViewBeside(found); former && former != found) {
    *activated = true;
    // RestoreActiveView goes back to this one. When the search changes nothing, a view saved by an
    // earlier call stays.
    if (saveActive) savedActiveView_ = former;
  }
  ChangeActiveView(found);
  return Give(view, found);
}

HRESULT QORZEQDimensionUIServices::TurnToViewer(QORIZEQView* view, QORIZEQ* annotation) {
  const auto search = QORService<QORIZEQViewSearch>();
  if (!search) return E_FAIL;
  QORMathVector sight = -QORMathK, up = QORMathJ;
  GetViewPointSightAndUpDirection(sight, up);
  search->SetViewpoint(sight, up);
  return search->LayView(view, annotation);
}

// The saved view is kept, so a second call leads to it again. Without one there is nothing to do,
// which counts as success.
HRESULT QORZEQDimensionUIServices::RestoreActiveView() const {
  return savedActiveView_ ? ChangeActiveView(savedActiveView_) : S_OK;
}

HRESULT QORZEQDimensionUIServices::ChangeActiveView(QORIZEQView* view) {
  const QORIXOVSet_var set = Ask(view, &QORIZEQView::GetSet);
  if (!set) return E_FAIL;
  // The former view has to be fetched before the set gets the new one; afterwards the set could no
  // longer name it for the redisplay.
  const QORIZEQView_var former = ActiveViewBeside(view);
  if (former == view) return S_OK;
  const HRESULT result = set->SetActiveView(view);
  QORZEQRedisplay(former);
  QORZEQRedisplay(view);
  return result;
}
