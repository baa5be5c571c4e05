#include "QOREZEQSelectMove3D.h"

#include "QORZEQPermissions.h"
#include "annotation/Capture.h"
#include "component/Registration.h"
#include "services/ContextServices.h"
#include "services/UIResources.h"
#include "visual/GraphicProperties.h"

namespace {

constexpr int SnapToAxis = 2;

// 0 when the object doesn't answer, or fails.
template <class Interface>
int FlagOf(QORBaseUnknown* object, HRESULT (Interface::*getter)(int*)) {
  const QORHandle<Interface> asked = object;
  int flag = 0;
  return asked && SUCCEEDED((asked.Get()->*getter)(&flag)) ? flag : 0;
}

bool IsShownAndPickable(const QORIGraphicProperties_var& look) {
  int state = 0;
  return look && SUCCEEDED(look->GetGraphicState(state)) && state == 1;
}

}  // namespace

extern "C" QOR_EXPORT int QORZEQConditionsSelectMove3D(QORBaseUnknown* object) {
  if (!object || object->IsNull() || !QORZEQModificationAllowed(object)) return 0;
  if (Is<QORIXOVCapture>(object))
    return FlagOf(object, &QORIXOVCapture::GetStoredViewpointFlag) && IsShownAndPickable(object) &&
           Ask(object, &QORIXOVCapture::GetRepresentation);
  return FlagOf(Ask(object, &QORIZEQ::GetSet), &QORIXOVSetMovable::GetFlag) && IsShownAndPickable(object);
}

QOREZEQSelectMove3D::QOREZEQSelectMove3D(QORHandle<QOREZEQ3DCustomHandle> customHandle)
    : customHandle_(std::move(customHandle)) {
  Axis = QORZEQUIResourcesServices::GetZEQ3DAxis(QORIZEQDrawable_var(GetImpl()));
}

HRESULT QOREZEQSelectMove3D::GetCompassAxis(QORMathAxis* axis, int* snapKind) {
  if (!axis || !snapKind) return E_FAIL;
  *snapKind = SnapToAxis;
  Axis = QORZEQUIResourcesServices::GetZEQ3DAxis(QORIZEQDrawable_var(GetImpl()));
  return Axis ? GiveValue(axis, *Axis) : E_FAIL;
}

HRESULT QOREZEQSelectMove3D::CheckActivation() const {
  const auto services = QORService<QORIZEQContextServices>();
  return OkIf(services && SUCCEEDED(services->CheckActivation(GetImpl())));
}

HRESULT QOREZEQSelectMove3D::BuildCustomHandle() { return customHandle_->Build(GetImpl()); }

// After two activations this ends the agent of the first: the one built last survives.
HRESULT QOREZEQSelectMove3D::DeactivateCustomHandle() {
  customHandle_->Reset();
  return S_OK;
}

HRESULT QOREZEQSelectMove3D::PreviewTransformation(const QORMathTransformation& total) {
  if (!Axis) return E_FAIL;
  AccumulateTransformation(total);
  const auto services = QORService<QORIZEQContextServices>();
  return services ? services->SetDisplayMode(GetImpl(), QORIProduct::VisuMode) : E_FAIL;
}

void QOREZEQSelectMove3D::AccumulateTransformation(const QORMathTransformation& total) {
  double angle = 0;
  QORMathLine line;
  // A turn that is back at its start is no rotation any more, but the annotation must go back too.
  const bool turns = total.IsRotation(0, angle, line) || (RotationLine && total.IsIdentity());
  Step = {};
  if (turns && RotationLine) {
    if (line.GetDirection() * RotationLine->GetDirection() < 0) angle = -angle;
    Step = {*RotationLine, angle - std::exchange(lastAngle_, angle)};
  } else if (turns) {
    RotationLine = line;
  } else if (lastVector_) {
    Step = QORMathTransformation(total.GetVector() - *std::exchange(lastVector_, total.GetVector()));
  } else {
    lastVector_.emplace();
  }
}

HRESULT QOREZEQSelectMove3D::ResetTransformation() {
  Step = {};
  RotationLine.reset();
  lastAngle_ = 0;
  lastVector_.reset();
  return S_OK;
}

QORIDftAnnotation_var QOREZEQSelectMove3D::GetDraftingAnnotation() const {
  return Ask(GetImpl(), &QORIZEQDrawable::GetRepresentation);
}

std::optional<QORMathPlane> QOREZEQSelectMove3D::GetPlane() const {
  const QORIZEQDrawable_var drawable = GetImpl();
  QORMathPlane plane;
  return drawable && SUCCEEDED(drawable->GetPlane(&plane)) ? std::optional(plane) : std::nullopt;
}

void QOREZEQSelectMove3D::RefreshProperties() const {
  if (const QORIDrwProperties_var properties = GetImpl()) properties->Refresh();
}
