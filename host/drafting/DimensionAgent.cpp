#include "drafting/DimensionAgent.h"

#include "component/Registration.h"
#include "drafting/Drawing.h"

void QORDimAgentExt::Build() {
  QORManipulator* handle = StyleWord & MoveBits ? CreateMoveHandle() : nullptr;
  if (!handle) return;
  Listen(*handle, handle->GetQORActivate(), [] {});
  Listen(*handle, handle->GetQORManipulate(), [this, handle] { MoveDimension(*handle); });
  Listen(*handle, handle->GetQOREndManipulate(), [this] { RefreshAnnotation(); });
}

void QORDimAgentExt::MoveDimension(QORManipulator& handle) {
  const QORIDrwAnnotation_var drawing = Dimension;
  if (QORMathPoint2D position; drawing && SUCCEEDED(drawing->GetPosition(&position)))
    drawing->SetPosition(ComputePlaneTransformation(&handle, handle.GetQORManipulate()) * position);
}

QOR_CLASS(QORDimAgentExt, QORManipulatorAgent)
