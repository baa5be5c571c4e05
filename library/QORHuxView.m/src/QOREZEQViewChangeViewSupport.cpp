/*
 * Adapts an annotation view to the host's interface for changing supports. Whatever is measured
 * against the support starts from SupportPlane(), which is empty when the view is unlinked or its
 * support yields no plane. Inversion is then read from the two normals if there is a support plane
 * and from a flag stored on the view if not, so the getter and the setter both maintain that flag.
 * Changes go through the view or the view services, and the annotations or the display are
 * refreshed afterwards where needed.
 */
#include <memory>

#include "QORZEQViewToolbox.h"
#include "component/Log.h"
#include "component/Registration.h"
#include "geometry/Geometry.h"
#include "model/FeatureInterfaces.h"
#include "services/ViewServices.h"
#include "workbench/ChangeViewSupport.h"

// Lets the host's change-of-support command work on annotation views. Inversion and rotation of a linked view are
// measured from its support as the user sees that now; those of an unlinked view, and of one whose support has lost its
// geometry, from the view's own plane.
class QOREZEQViewChangeViewSupport : public QORIV7KChangeViewSupport {
public:
  HRESULT IsSupportChangeAvailable(bool& available) override;
  HRESULT GetSupportTypes(QORListOfQORString& types) override;
  HRESULT IsAssociative() override;
  HRESULT IsValidSupport(const QORBaseUnknown_var& element) override;
  HRESULT GetSupport(QORBaseUnknown_var& support) override;
  HRESULT SetSupport(const QORBaseUnknown_var& element) override;
  HRESULT PlaceOnSupport(const QORBaseUnknown_var& element) override;
  HRESULT GetNormalInversion(bool& inverted) override;
  HRESULT SetNormalInversion(bool wanted) override;
  HRESULT GetRotationAngle(double& degrees) override;
  HRESULT SetRotationAngle(double degrees) override;
  HRESULT GetViewName(QORUnicodeString& name) override;
  HRESULT SetViewName(const QORUnicodeString& name) override;
  HRESULT PassArgumentToView(QORBaseUnknown* argument) override;
  HRESULT PassCallToView() override;
  HRESULT GetViewType(QORV7KViewType& type) override;

private:
  QORIZEQView_var View() { return GetImpl(); }
  std::optional<int> Kind();
  QORMathPlane Plane();
  QORITTRS_var Support();
  std::optional<QORMathPlane> SupportPlane() { return QORZEQViewToolbox::GetSupportPlane(Support()); }
  bool CarriesExtractionViews();
  bool IsNormalInvertedTo(const QORMathPlane& support);
  void StoreInversionFlag(bool inverted);
  void UpdateContents();
};

std::optional<int> QOREZEQViewChangeViewSupport::Kind() {
  int kind = 0;
  // Empty when there is no view or its kind can't be read, so that callers can tell this from a
  // real kind.
  return View() && SUCCEEDED(View()->GetKind(&kind)) ? std::optional(kind) : std::nullopt;
}

QORMathPlane QOREZEQViewChangeViewSupport::Plane() {
  QORMathPlane plane;
  // Needs a view: the callers test View() before they ask for the plane.
  View()->GetPlane(&plane);
  return plane;
}

QORITTRS_var QOREZEQViewChangeViewSupport::Support() {
  // Compared with S_OK because IsAssociative answers S_FALSE for an unlinked view, which SUCCEEDED
  // would also accept. Only the first entry of the list serves as support.
  return IsAssociative() == S_OK ? FirstOf(Ask(View(), &QORIZEQView::GetTTRSList)) : nullptr;
}

bool QOREZEQViewChangeViewSupport::CarriesExtractionViews() {
  const QORISpecAttrAccess_var attributes = View();
  // The list belongs to the caller, hence the unique_ptr; it may be null.
  const std::unique_ptr<QORListValQORBaseUnknown_var> carried(
      attributes ? attributes->ListPointingObjects(QORIZEQExtractionView::InterfaceId) : nullptr);
  return carried && carried->Size() > 0;
}

// The support

HRESULT QOREZEQViewChangeViewSupport::IsSupportChangeAvailable(bool& available) {
  const std::optional<int> kind = Kind();
  // Refused for projected views, for extraction views and for views that carry extraction views.
  // An unreadable kind gives false here and a failure below.
  available = kind && !IsProjectedViewKind(*kind) && !CarriesExtractionViews() && !Is<QORIZEQExtractionView>(View());
  return OkIf(kind.has_value());
}

HRESULT QOREZEQViewChangeViewSupport::GetSupportTypes(QORListOfQORString& types) {
  for (const char* type : {"QORIMfPlane", "QORPlane", "QORIMf3DAxisSystem", "QORLine", "QORIZEQPlane"})
    types.Append(type);
  return S_OK;
}

HRESULT QOREZEQViewChangeViewSupport::IsAssociative() {
  int linked = 0;
  if (!View() || FAILED(View()->GetLinkToSupport(&linked))) return E_FAIL;
  return linked ? S_OK : S_FALSE;
}

HRESULT QOREZEQViewChangeViewSupport::IsValidSupport(const QORBaseUnknown_var& element) {
  if (!QORAssertPointer(element)) return E_UNEXPECTED;
  // Lines are valid only when they belong to a sketch; an element of another type passes without a
  // further test.
  return !Is<QORLine>(element) || QORZEQViewToolbox::IsSketchLine(element) ? S_OK : S_FALSE;
}

HRESULT QOREZEQViewChangeViewSupport::GetSupport(QORBaseUnknown_var& support) {
  support = Support();
  return OkIf(support);
}

HRESULT QOREZEQViewChangeViewSupport::SetSupport(const QORBaseUnknown_var& element) {
  const QORIZEQView_var view = View();
  if (!QORAssert(view, "Failed to QORIZEQView")) return E_FAIL;
  // An element that is not a TTRS, such as the null from PlaceOnSupport, removes the link instead
  // of setting one.
  if (!Is<QORITTRS>(element)) return view->SetLinkToSupport(0);

  view->SetLinkToSupport(1);
  if (FAILED(view->SetTTRSList(QORCreateQORITTRSList({element})))) return E_FAIL;
  QORZEQViewToolbox::ForceUpdate(view);
  return S_OK;
}

HRESULT QOREZEQViewChangeViewSupport::PlaceOnSupport(const QORBaseUnknown_var& element) {
  // The view is linked and updated first, then unlinked, so it takes its place from the element
  // without staying tied to it. In the reverse order it would end up linked.
  if (!QORAssert(SUCCEEDED(SetSupport(element)), "Failed to SetReference")) return E_FAIL;
  return SetSupport(nullptr);
}

// Inversion

bool QOREZEQViewChangeViewSupport::IsNormalInvertedTo(const QORMathPlane& support) {
  // An angle above 90 degrees counts as inverted: normals (0,0,1) and (0,0,-1) are 180 degrees
  // apart and give true, while perpendicular normals give false.
  return Plane().GetNormal().GetAngleTo(support.GetNormal()) > QORPI / 2;
}

void QOREZEQViewChangeViewSupport::StoreInversionFlag(bool inverted) {
  if (const QORIXOVView_var view = View()) view->SetNormalInversionFlag(inverted);
}

HRESULT QOREZEQViewChangeViewSupport::GetNormalInversion(bool& inverted) {
  if (!View()) return E_FAIL;
  const auto support = SupportPlane();
  inverted = support && IsNormalInvertedTo(*support);
  // Without a support plane the present orientation becomes the reference.
  // SetNormalInversion(true) then finds the flag at 0, inverts and stores 1; a second call with
  // true finds 1 and does nothing.
  if (!support) StoreInversionFlag(false);
  // The output is filled in even when the result says that the view can't be inverted.
  return QORZEQViewToolbox::IsOnAxisSystem(View()) ? NotInvertible : S_OK;
}

HRESULT QOREZEQViewChangeViewSupport::SetNormalInversion(bool wanted) {
  const auto services = QORService<QORIZEQViewServices>();
  const QORIXOVView_var view = View();
  if (!view || !QORAssert(services, "Failed to QORIZEQViewServices")) return E_FAIL;

  int inverted = 0;
  if (const auto support = SupportPlane())
    inverted = IsNormalInvertedTo(*support);
  else
    view->GetNormalInversionFlag(&inverted);
  // The service only flips the normal, whereas the caller asks for a state. Without this test,
  // asking twice for the same state would turn the view back.
  if (wanted == (inverted != 0)) return S_OK;
  const HRESULT result = services->InvertNormal(View());
  // Stored only after success, so a failed inversion leaves the flag matching the plane.
  if (SUCCEEDED(result)) StoreInversionFlag(wanted);
  return result;
}

// Rotation

HRESULT QOREZEQViewChangeViewSupport::GetRotationAngle(double& degrees) {
  if (!View()) return E_FAIL;
  if (const auto base = SupportPlane()) {
    const QORMathPlane plane = Plane();
    // Measured about the view's own normal, from the first direction of the support to that of the
    // view, and converted from radians.
    degrees = base->GetFirstDirection().GetAngleTo(plane.GetFirstDirection(), plane.GetNormal()) * QORRadianToDegree;
  }
  return S_OK;
}

HRESULT QOREZEQViewChangeViewSupport::SetRotationAngle(double degrees) {
  // NaN or an infinite angle would spoil every coordinate of the turned plane.
  if (!std::isfinite(degrees)) return E_INVALIDARG;
  const auto services = QORService<QORIZEQViewServices>();
  if (!View() || !services) return E_FAIL;
  // With a support plane the angle is absolute: setting 30 twice leaves the view at 30 degrees
  // from the support. Without one the base is the view's current plane, so the turns add up and
  // the same two calls give 60.
  const QORMathPlane base = SupportPlane().value_or(QORZEQViewToolbox::WithModelOrigin(Plane()));
  const QORMathPlane turned =
      QORMathTransformation(QORMathLine(base.GetOrigin(), base.GetNormal()), degrees * QORDegreeToRadian) * base;

  // A view that has a drafting view gets the plane in that definition too, before the services
  // apply it to the view itself.
  if (const QORIGenerSpec_var definition = Ask(View(), &QORIZEQView::GetDraftingView)) definition->SetPlane(turned);
  const HRESULT result = services->ApplyPlane(View(), turned);
  UpdateContents();
  return result;
}

void QOREZEQViewChangeViewSupport::UpdateContents() {
  const std::vector<QORBaseUnknown_var> annotations = ItemsOf(Ask(View(), &QORIZEQView::GetAnnotationList));
  for (QORBaseUnknown* annotation : annotations) QORZEQViewToolbox::ForceUpdate(annotation);
  // A view without annotations has nothing above to update, so it is redisplayed itself.
  if (const QORIZEQDisplayUpdate_var display = View(); display && annotations.empty()) display->Redisplay();
}

// Name and type

HRESULT QOREZEQViewChangeViewSupport::GetViewName(QORUnicodeString& name) {
  const QORIAlias_var alias = View();
  return alias ? GiveValue(&name, alias->GetAlias()) : E_FAIL;
}

HRESULT QOREZEQViewChangeViewSupport::SetViewName(const QORUnicodeString& name) {
  const QORIAlias_var alias = View();
  if (!alias) return E_FAIL;
  alias->SetAlias(name);
  if (const QORIZEQDisplayUpdate_var display = View()) {
    display->Refresh(0);
    display->Redisplay();
  }
  return S_OK;
}

HRESULT QOREZEQViewChangeViewSupport::PassArgumentToView(QORBaseUnknown* argument) {
  if (View()) View()->PassArgument(argument);
  return OkIf(View());
}

HRESULT QOREZEQViewChangeViewSupport::PassCallToView() {
  if (View()) View()->PassCall();
  return OkIf(View());
}

HRESULT QOREZEQViewChangeViewSupport::GetViewType(QORV7KViewType& type) {
  // An unreadable kind becomes 0. Kinds without a case below fail and leave the output as it was.
  switch (Kind().value_or(0)) {
    case QORZEQFrontView: return GiveValue(&type, QORV7KProjectionView);
    case QORZEQSectionView: return GiveValue(&type, QORV7KSectionView);
    case QORZEQSectionCutView: return GiveValue(&type, QORV7KSectionCut);
    default: return E_FAIL;
  }
}

QOR_BOA_EXTENSION(QOREZEQViewChangeViewSupport, "QORZEQView", QORIV7KChangeViewSupport)
