#pragma once

#include <optional>

#include "QOREZEQ3DCustomHandle.h"
#include "annotation/Annotation.h"

// 1 when the object may be moved with its handles and the compass. The host asks it by this name.
extern "C" int QORZEQConditionsSelectMove3D(QORBaseUnknown* object);

// Base of the extensions through which the 3D compass moves an annotation. It keeps the annotation's axis, makes steps
// of the totals that the compass sends, and shows the annotation's own handles meanwhile.
class QOREZEQSelectMove3D : public QORIAsmSelectMove3D, public QORI3DCompassSnap {
public:
  HRESULT GetCompassAxis(QORMathAxis* axis, int* snapKind) override;
  HRESULT DeactivateCustomHandle() override;
  HRESULT PreviewTransformation(const QORMathTransformation& total) override;
  HRESULT ResetTransformation() override;

protected:
  explicit QOREZEQSelectMove3D(QORHandle<QOREZEQ3DCustomHandle> customHandle);

  // Fails when the annotation may show no handles now.
  HRESULT CheckActivation() const;
  HRESULT BuildCustomHandle();
  QORI3DCustomHandle* CustomHandle() const { return customHandle_; }

  // The first total of a drag only says whether it turns or shifts; the next is measured from none.
  void AccumulateTransformation(const QORMathTransformation& total);
  QORIDftAnnotation_var GetDraftingAnnotation() const;
  std::optional<QORMathPlane> GetPlane() const;
  void RefreshProperties() const;

  std::optional<QORMathAxis> Axis;
  QORMathTransformation Step;
  std::optional<QORMathLine> RotationLine;  // while the drag turns

private:
  const QORHandle<QOREZEQ3DCustomHandle> customHandle_;
  double lastAngle_ = 0;
  std::optional<QORMathVector> lastVector_;  // while the drag shifts
};
