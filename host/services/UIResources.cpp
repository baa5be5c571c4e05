#include "services/UIResources.h"

#include "command/InWork.h"
#include "component/Catalogues.h"
#include "component/Errors.h"
#include "dialog/Windows.h"
#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "model/Document.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

std::optional<QORMathAxis> QORZEQUIResourcesServices::GetZEQ3DAxis(QORIZEQDrawable* annotation) {
  const QORIDrwAnnotation_var drawing = annotation;
  QORMathPlane plane;
  QORMathPoint2D position;
  double degrees = 0;
  if (!drawing || FAILED(annotation->GetPlane(&plane)) || FAILED(drawing->GetPosition(&position))) return std::nullopt;
  drawing->GetAngle(&degrees);
  const QORMathVector2D along = QORMathVector2D(1, 0).Turned(degrees * QORDegreeToRadian);
  return QORMathAxis(plane.To3D(position), plane.To3D(along), plane.To3D(along.Turned(QORPI / 2)));
}

// A bare element is that of every instance, and so is a TTRS of the part itself.
HRESULT QORZEQUIResourcesServices::IsBelongingToTTRS(QORBaseUnknown* element, QORBaseUnknown* ttrs,
                                                     const QORPathElement* seenIn) {
  using namespace host;
  Referent asked = Referent::Behind(ElementFor(Feature::Of(element)));
  Feature* support = Feature::Of(ttrs, TTRSType);
  if (seenIn && support && !asked.instance) asked.instance = InstanceIn(*support->Document(), InstanceIn(*seenIn));
  return OkIf(support && std::ranges::any_of(RGEsOf(*support), [&](const Feature* rge) {
                const Referent held = Referent::Of(*rge);
                const bool inOtherInstance = asked.instance && held.instance && asked.instance != held.instance;
                return !inOtherInstance &&
                       std::ranges::find_first_of(held.elements, asked.elements) != held.elements.end();
              }));
}

// Updating the set itself would visit every annotation; only what has changed needs it.
HRESULT QORZEQUIResourcesServices::UpdateManagement(QORBaseUnknown* object, QORIXOVSet* set) {
  host::Feature* feature = host::Feature::Of(object);
  const bool updated = !feature || feature->IsEqual(set) || QORXHContext::Run([&] { feature->Update(); });
  host::Feature::UpdateChanged();
  return OkIf(updated);
}

QORIPrtContainer_var QORZEQUIResourcesServices::GetMechanicalContainer() {
  const host::Feature* part = host::PartInWork();
  return part ? part->Document()->Container() : nullptr;
}

void QORZEQDisplayError::Display(const QORError* error) {
  constexpr const char* Name = "QORZEQDisplayError";
  QORDlgNotify::Show(Name, QORDlgNfyError,
                     error ? error->GetNLSMessage() : QORMsgCatalog::BuildMessage(Name, "Message"),
                     QORMsgCatalog::BuildMessage(Name, "Title"));
}
