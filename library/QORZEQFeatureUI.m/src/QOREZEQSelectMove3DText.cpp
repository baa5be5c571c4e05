/*
 * Lets the compass shift and turn texts and similar annotations. A move has the base split the
 * running total into a step, then goes to the turning or the shifting half, depending on whether
 * the base has set a rotation line. Both halves update the kept axis, from which the annotation's
 * angle or position is derived. The preview opens the associative links and the reset closes them,
 * so the two belong together.
 */
#include "QOREZEQSelectMove3DText.h"

#include "QOREZEQ3DCustomHandleText.h"
#include "QORZEQAnnotationHelpers.h"
#include "QORZEQLateTypes.h"
#include "QORZEQStandingSymbol.h"
#include "component/Registration.h"

namespace {

// The steps of a turn add up rounding errors, which would make a change of a turn that ends where it began.
double WithoutNoise(double degrees) {
  // Nine decimals remain: 90.0000000001 becomes 90, and 0.0000000002 becomes 0.
  constexpr double PartsOfDegree = 1e9;
  return std::round(degrees * PartsOfDegree) / PartsOfDegree;
}

}  // namespace

QOREZEQSelectMove3DText::QOREZEQSelectMove3DText() : QOREZEQSelectMove3D(QORNew<QOREZEQ3DCustomHandleText>()) {}

HRESULT QOREZEQSelectMove3DText::ActivateCustomHandle(QORBaseUnknown* object) {
  if (FAILED(CheckActivation())) return E_FAIL;
  const QORI3DCustomHandleManager_var manager = object;
  // An object without a handle manager is no error here; the annotation just gets no handles.
  if (!manager) return S_OK;
  if (FAILED(BuildCustomHandle())) return E_FAIL;
  manager->Register(CustomHandle());
  return S_OK;
}

HRESULT QOREZEQSelectMove3DText::PreviewTransformation(const QORMathTransformation& total) {
  const QORIZEQAssociativeVisu_var links = GetImpl();
  return SUCCEEDED(QOREZEQSelectMove3D::PreviewTransformation(total)) && links ? links->Open(nullptr) : E_FAIL;
}

HRESULT QOREZEQSelectMove3DText::Move(QORMathTransformation& total) {
  if (!Axis) return E_FAIL;
  const QORIDftAnnotation_var drawing = GetDraftingAnnotation();
  if (!drawing) return S_OK;
  const std::optional<QORMathPlane> plane = GetPlane();
  if (!plane) return E_FAIL;
  AccumulateTransformation(total);
  // A refused step empties the total, so the caller sees no motion, yet the move itself still
  // succeeds.
  if (RotationLine ? Turn(*drawing, *plane) : Shift(*drawing, *plane))
    RefreshProperties();
  else
    total = {};
  return S_OK;
}

HRESULT QOREZEQSelectMove3DText::ResetTransformation() {
  QOREZEQSelectMove3D::ResetTransformation();
  const QORIZEQAssociativeVisu_var links = GetImpl();
  return links ? links->Close() : E_FAIL;
}

bool QOREZEQSelectMove3DText::RunsAlongNormal(const QORMathVector& direction) const {
  constexpr double Tolerance = 0.1;
  const double angle = Axis->GetPlane().GetNormal().GetAngleTo(direction);
  // Both senses of the normal count. The angle is in radians, so 0.05 passes, and so does 3.1,
  // which is about 0.04 short of pi.
  return angle < Tolerance || QORPI - angle < Tolerance;
}

bool QOREZEQSelectMove3DText::Turn(QORIDftAnnotation& drawing, const QORMathPlane& plane) {
  if (!RunsAlongNormal(RotationLine->GetDirection())) return false;
  const QORMathPlane turned = Step * Axis->GetPlane();
  Axis->SetDirections(turned.GetFirstDirection(), turned.GetSecondDirection());
  // The angle is measured within the annotation's plane from its first axis: a reading direction
  // of (0, 1) gives 90 degrees.
  const QORMathVector2D reading = plane.To2D(turned.GetFirstDirection());
  return SUCCEEDED(drawing.SetAngle(WithoutNoise(QORMathVector2D(1, 0).GetAngleTo(reading) * QORRadianToDegree)));
}

bool QOREZEQSelectMove3DText::Shift(QORIDftAnnotation& drawing, const QORMathPlane& plane) {
  Axis->Transform(Step);
  // The axis has already taken the step, so it keeps up with the compass even when the annotation
  // stays where it is.
  if (RunsAlongNormal(Step.GetVector())) return false;
  const QORMathPoint2D target = plane.To2D(Axis->GetOrigin());
  // An annotation that stands on geometry slides along it instead of taking the free position, and
  // its leader status is then brought up to date.
  if (!QORZEQStandsOnGeometry(GetImpl())) return SUCCEEDED(drawing.SetPosition(target));
  QORZEQSlideOnGeometry(drawing, target);
  QORZEQUpdateLeaderStatus(GetImpl());
  return true;
}

QOR_EXTENSION(QOREZEQSelectMove3DText, QOR_LABELS, QORI3DCompassSnap, QORISelectMove3D, QORIAsmSelectMove3D)
