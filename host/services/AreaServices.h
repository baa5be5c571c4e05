#pragma once

#include "annotation/RestrictedArea.h"
#include "component/Services.h"

QOR_HANDLE(QORIZEQAreaRelation)
class QORIZEQAreaRelation : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQAreaRelation, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 37};

  // What the second area does to the first. Fails when one of them has lost geometry.
  virtual HRESULT Compute(QORITTRS* restricted, QORITTRS* restricting, QORZEQAreaRelation* relation) = 0;
};
