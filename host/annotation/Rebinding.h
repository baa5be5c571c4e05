#pragma once

// What dimensions answer when their support is repaired.

#include "ttrs/RGE.h"
#include "ttrs/TTRS.h"

QOR_HANDLE(QORIZEQEndRebinding)
class QORIZEQEndRebinding : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQEndRebinding, QORBaseUnknown, "9211E711-C42C-4ECB-B7F4-EBCBBB9F1EA7")
  // Moves the end that stood on the old element; the drawing stays the same object. Fails when no end did, or either
  // may have, since both elements were deleted, or when that one is drawn on a substitute.
  virtual HRESULT RebindEnd(QORIRGE* oldElement, QORBaseUnknown* newGeometry) = 0;
};

QOR_HANDLE(QORIZEQFirstComponent)
class QORIZEQFirstComponent : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQFirstComponent, QORBaseUnknown, "2ADFF75D-DDE7-4C7F-A1FB-36F5EE287A66")
  // An oriented dimension is based on this member of its support from now on.
  virtual HRESULT SetFirstComponent(QORITTRS* ttrs) = 0;
};
