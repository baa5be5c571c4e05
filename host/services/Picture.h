#pragma once

#include "annotation/Annotation.h"
#include "component/Services.h"
#include "visual/Pictures.h"

QOR_HANDLE(QORIZEQPicture)
class QORIZEQPicture : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQPicture, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 15};

  // What the annotation draws, in the coordinates of its view; empty without a drawing.
  virtual QOR2DRep_var BuildRepresentation(QORIZEQ* annotation) = 0;
};
