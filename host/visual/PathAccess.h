#pragma once

#include "model/Path.h"

// Answered by all that can be picked, and by RGE.
QOR_HANDLE(QORIPathAccess)
class QORIPathAccess : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIPathAccess, QORBaseUnknown)
  // The object's path in the picture; of several instances, through the one in work.
  virtual HRESULT GetPath(QORPathElement** path) = 0;
};
