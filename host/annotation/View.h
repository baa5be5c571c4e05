#pragma once

#include "annotation/Set.h"

// An annotation plane of a set.
class QORIZEQView : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQView, QORBaseUnknown, "83AC740F-1500-11D4-949B-0004AC96129F")
  virtual HRESULT GetSet(QORIXOVSet** set) = 0;
  virtual HRESULT GetDraftingView(QORBaseUnknown** view) = 0;
  virtual HRESULT GetPlane(QORMathPlane* plane) = 0;
};
