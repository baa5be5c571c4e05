#pragma once

#include "component/Handle.h"

// Sets, annotations, views, captures and constructed geometry. What is hidden, itself or with its set, stays in the
// tree, but can't be picked or moved in the viewer.
QOR_HANDLE(QORIZEQVisibility)
class QORIZEQVisibility : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQVisibility, QORBaseUnknown)
  virtual bool IsShown() = 0;
  virtual HRESULT SetShown(bool shown) = 0;
};
