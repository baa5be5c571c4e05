#pragma once

#include "component/Lists.h"
#include "math/Math.h"

// The depth of a new dimension.
QOR_HANDLE(QORIXOVDimControlZ)
class QORIXOVDimControlZ : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVDimControlZ, QORBaseUnknown)

  // The dimension goes to the depth of the point, if its view shows that: a section shows nothing before its plane, a
  // section cut nothing beside it. One that stands on a master stays too.
  virtual HRESULT SetZ(const QORMathPoint& point) = 0;
};
