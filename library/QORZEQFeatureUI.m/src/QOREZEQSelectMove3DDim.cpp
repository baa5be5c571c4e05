/*
 * Turns the steps of a compass drag into new positions for a dimension. Activation registers the
 * handles that the base builds; each move then feeds the running total to the base, shifts the
 * kept axis by the resulting step and projects its origin into the annotation's plane.
 */
#include "QOREZEQ3DCustomHandleDim.h"
#include "QOREZEQSelectMove3D.h"
#include "QORZEQLateTypes.h"
#include "component/Registration.h"
#include "drafting/Dimension.h"

// The compass shifts a dimension in its plane, and never turns it.
class QOREZEQSelectMove3DDim : public QOREZEQSelectMove3D {
public:
  QOREZEQSelectMove3DDim() : QOREZEQSelectMove3D(QORNew<QOREZEQ3DCustomHandleDim>()) {}

  HRESULT ActivateCustomHandle(QORBaseUnknown* object) override {
    const QORI3DCustomHandleManager_var manager = object;
    if (!manager || FAILED(CheckActivation()) || FAILED(BuildCustomHandle())) return E_FAIL;
    return manager->Register(CustomHandle());
  }

  HRESULT Move(QORMathTransformation& total) override {
    const QORIDftAnnotation_var drawing = GetDraftingAnnotation();
    if (!Axis || !drawing) return E_FAIL;
    AccumulateTransformation(total);
    if (RotationLine) {
      // The emptied total reports to the caller that nothing moved.
      total = {};
      return S_OK;
    }
    // The axis goes first, because the new position is read from its origin.
    Axis->Transform(Step);
    const std::optional<QORMathPlane> plane = GetPlane();
    if (!plane) return E_FAIL;
    const HRESULT result =
        Is<QORIDrwDimDimension>(drawing) ? drawing->SetPosition(plane->To2D(Axis->GetOrigin())) : E_FAIL;
    RefreshProperties();
    return result;
  }
};

QOR_EXTENSION(QOREZEQSelectMove3DDim, QOR_DIMENSIONS, QORI3DCompassSnap, QORISelectMove3D, QORIAsmSelectMove3D)
