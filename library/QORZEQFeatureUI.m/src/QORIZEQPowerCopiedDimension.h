#pragma once

#include "component/Handle.h"

// A dimension that was pasted with its geometry and could not be drawn at once.
QOR_HANDLE(QORIZEQPowerCopiedDimension)
class QORIZEQPowerCopiedDimension : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQPowerCopiedDimension, QORBaseUnknown, "B8374A1C-9D70-11D6-BE41-0002B33E3953")
  // Draws it, unless it is complete.
  virtual HRESULT Complete(bool removeOnFailure) = 0;
  virtual HRESULT SetCompleted(bool completed) = 0;
};
