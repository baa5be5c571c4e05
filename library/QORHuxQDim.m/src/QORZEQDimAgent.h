#pragma once

#include "QORZEQEditorUIServices.h"
#include "annotation/Annotation.h"
#include "drafting/DimensionAgent.h"

// The handles of one 3D dimension, in its annotation plane. So far that is the one which moves the whole dimension.
class QORZEQDimAgent : public QORDimAgentExt {
public:
  // Its owner calls `Build`, and ends it by `RequestDelayedDestruction`.
  QORZEQDimAgent(QORIDrwDimDimension* dimension, unsigned style, ManipulationContext context);

protected:
  QORManipulator* CreateMoveHandle() override;
  QORMathTransformation2D ComputePlaneTransformation(QORManipulator* handle, QORNotification* step) override;
  void RefreshAnnotation() override;

private:
  const QORZEQEditorUIServices::Reference editorServices_;
  const QORIZEQDrawable_var drawable_ = Dimension;
  QORMathPlane plane_;  // in the product shown
};
