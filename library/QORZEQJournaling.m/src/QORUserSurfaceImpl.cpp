/*
 * Lets a script enlarge a TTRS step by step while it holds one and the same object. Whatever is
 * added ends in ReplaceBy, which has Combine build a new TTRS from a list of components and then
 * swaps it into `ttrs_`; later calls therefore work on the larger one. References pass through
 * AddGeometry, which works with single elements, while AddElement can keep whole TTRSs as
 * components.
 */
#include "QORUserSurfaceImpl.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQResolvedReference.h"
#include "component/Registration.h"
#include "model/Attempt.h"
#include "model/Path.h"
#include "services/ContextServices.h"
#include "services/UIResources.h"
#include "services/UserSurface.h"

namespace {

using Selection = QORScriptSelectionSubElementServices;

QORIProduct_var ProductOf(QORITTRS* ttrs) {
  QORIProduct_var product;
  if (const auto services = QORService<QORIZEQTTRSServices>()) services->GetProduct(ttrs, product.Out());
  return product;
}

}  // namespace

bool QORUserSurfaceImpl::IsUserSurface(QORITTRS* ttrs) {
  int kind = QORKindDerived;
  return ttrs && SUCCEEDED(ttrs->GetKind(&kind)) && kind == QORKindUserSurface;
}

QORITTRS_var QORUserSurfaceImpl::TTRSOf(QORBaseUnknown* surface) {
  QORITTRS_var ttrs;
  if (const QORHandle<QORUserSurfaceImpl> implementation = surface) implementation->GetUserSurface(ttrs.Out());
  return ttrs && !ttrs->IsNull() ? ttrs : nullptr;
}

QORITTRS_var QORUserSurfaceImpl::Combine(QORITTRS* inProductOf, const std::vector<QORBaseUnknown_var>& components) {
  const auto context = QORService<QORIZEQContextServices>();
  const QORIProduct_var product = ProductOf(inProductOf);
  QORITTRSFactory_var factory;
  QORITTRS_var combined;
  // A missing service, product or factory leaves `combined` empty; callers test for that, as there
  // is no error code.
  if (context && product && SUCCEEDED(context->GetTTRSFactory(nullptr, product, factory.Out())))
    factory->CreateTTRS({components.begin(), components.end()}, combined.Out());
  return combined;
}

HRESULT QORUserSurfaceImpl::Wrap(QORITTRS* ttrs, QORIAUserSurface** surface) {
  if (!ttrs) return E_FAIL;
  // As in ReplaceBy, a TTRS that a user surface takes over must not be marked as replaced.
  QORIZEQUserSurface_var(ttrs)->SetReplaced(false);
  return Give(surface, QORNew<QORUserSurfaceImpl>(ttrs));
}

HRESULT QORUserSurfaceImpl::get_Parent(IUnknown** part) {
  const QORIPrtContainer_var container = QORZEQUIResourcesServices::GetMechanicalContainer();
  return container ? Give(part, QORIAPart_var(container->GetPart())) : E_FAIL;
}

HRESULT QORUserSurfaceImpl::get_Name(QORScriptString* name) {
  const QORIAlias_var alias = ttrs_;
  return alias ? GiveValue(name, alias->GetAlias()) : E_FAIL;
}

HRESULT QORUserSurfaceImpl::put_Name(const QORScriptString& name) {
  const QORIAlias_var alias = ttrs_;
  if (alias) alias->SetAlias(name);
  return OkIf(alias);
}

HRESULT QORUserSurfaceImpl::AddReference(QORIAReference* reference) {
  return AddGeometry({reference, ScBoundary, Selection::InPartInWork}, ProductOf(ttrs_));
}

HRESULT QORUserSurfaceImpl::AddReferenceInProduct(QORIAProduct* instance, QORIAReference* reference) {
  return instance ? AddGeometry({reference, ScBoundary, Selection::InProduct}, QORIProduct_var(instance)) : E_FAIL;
}

HRESULT QORUserSurfaceImpl::AddElement(IUnknown* element) {
  if (!element || !ttrs_ || !services_) return E_FAIL;
  // A reference has to be resolved first, so it takes the other path; what remains is added as a
  // component as it is.
  if (const QORIAReference_var reference = element) return AddReference(reference);
  const QORITTRS_var surface = TTRSOf(element);
  std::vector<QORBaseUnknown_var> components = ComponentsOf(ttrs_);
  // A simple TTRS stays whole beside an added surface S, giving {ttrs_, S}. A composite one of T1
  // and T2 is opened instead and gives {T1, T2, S}, which avoids a further level of nesting.
  if (surface && !ttrs_->IsComposite()) components = {ttrs_};
  components.push_back(surface ? QORBaseUnknown_var(surface) : QORBaseUnknown_var(element));
  return ReplaceBy(components);
}

// The new elements go last: the first one decides view and place, so a replayed macro must end with the order that
// it was recorded from.
HRESULT QORUserSurfaceImpl::AddGeometry(const QORZEQResolvedReference& reference, QORIProduct* shownBy) {
  if (!reference.Geometry()) return reference.Failure();
  const QORIProduct_var product = ProductOf(ttrs_);
  if (!services_ || !product || !reference.IsShownBy(shownBy)) return E_FAIL;

  // Must begin before MakeTTRS, so that HasChanged and KeepIf cover what that call does to the
  // model.
  QORAttempt attempt;
  const QORITTRS_var added = reference.MakeTTRS(product, QORPathOf(shownBy));
  if (!added) return E_FAIL;
  // This TTRS only brings its elements into the list below. It is reported as replaced only if the
  // attempt has changed something, not if it was found ready.
  if (attempt.HasChanged()) services_->NotifyReplacement(added);
  std::vector<QORBaseUnknown_var> elements = QORZEQRGEsOf(ttrs_);
  std::ranges::copy(QORZEQRGEsOf(added), std::back_inserter(elements));
  return attempt.KeepIf(ReplaceBy(elements));
}

HRESULT QORUserSurfaceImpl::ReplaceBy(const std::vector<QORBaseUnknown_var>& components) {
  const QORITTRS_var larger = Combine(ttrs_, components);
  if (!larger) return E_FAIL;
  // The exchange stores the larger TTRS before the former one is reported, so code reached by the
  // notification already finds `ttrs_` up to date. Callers have to test `services_` beforehand.
  services_->NotifyReplacement(std::exchange(ttrs_, larger));
  QORIZEQUserSurface_var(larger)->SetReplaced(false);
  return S_OK;
}

QOR_CLASS(QORUserSurfaceImpl, QORBaseObject, QORIAUserSurface)
