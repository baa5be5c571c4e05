#include "QORZEQDimAgent.h"

#include "QORZEQHandleMultiSelect.h"
#include "component/Registration.h"
#include "services/ContextServices.h"
#include "services/LeaderServices.h"
#include "visual/GeoVisu.h"

QORZEQDimAgent::QORZEQDimAgent(QORIDrwDimDimension* dimension, unsigned style, ManipulationContext context)
    : QORDimAgentExt(dimension, style, context) {
  QORMathTransformation placement;
  if (const auto services = QORService<QORIZEQContextServices>()) services->GetContextTransformation(placement);
  if (drawable_ && SUCCEEDED(drawable_->GetPlane(&plane_))) plane_ = placement * plane_;
}

QORManipulator* QORZEQDimAgent::CreateMoveHandle() {
  const QORI3DGeoVisu_var visualization = Dimension;
  if (!visualization) return nullptr;
  auto* handle = new QORZEQHandleMultiSelect(this, "Move", QORZEQHandle::InPlane, visualization->GiveRep());
  handle->SetTranslationPlane(plane_);
  return handle;
}

QORMathTransformation2D QORZEQDimAgent::ComputePlaneTransformation(QORManipulator* handle, QORNotification* step) {
  const QORTransformationNotification* move = QORTransformationNotification::Of(handle, step);
  const QORMathVector2D inPlane = move ? plane_.To2D(move->GetTransformation().GetVector()) : QORMathVector2D();
  return {inPlane.x, inPlane.y};
}

void QORZEQDimAgent::RefreshAnnotation() {
  if (const auto services = QORService<QORIZEQLeaderServices>()) services->Update(drawable_);
}

QOR_CLASS(QORZEQDimAgent, QORDimAgentExt)
