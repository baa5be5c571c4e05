#pragma once

// Zones that lie elsewhere than on the toleranced feature. Lengths are millimetres.

#include "annotation/Annotation.h"

// Tolerances that admit a projected zone, whether or not "ProjTolZone" is on.
QOR_HANDLE(QORIZEQProjectedZone)
class QORIZEQProjectedZone : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQProjectedZone, QORBaseUnknown, "D0AF4FC1-C199-11D5-859D-0002B3061190")
  virtual HRESULT GetLength(double* length) = 0;
  // From the origin to the start of the zone; it may be negative.
  virtual HRESULT GetPosition(double* position) = 0;
  // Where the feature's axis meets "ProjTolZoneReference", and the way out of the material there. Without a reference
  // it is the axis as it is; with one that the axis doesn't cross, it fails.
  virtual HRESULT GetOriginAndDirection(QORMathPoint* origin, QORMathVector* direction) = 0;
};

// Answered while "ShiftedProf" is true.
QOR_HANDLE(QORIZEQProfileShift)
class QORIZEQProfileShift : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQProfileShift, QORBaseUnknown, "065D5268-6FDC-11D5-8538-0002B3061190")
  // A negative one leads into the material.
  virtual HRESULT GetShift(double* shift) = 0;
};

// Dimensions: the geometric elements that belong to one, in order. Whoever makes it on a sketch enters them.
QOR_HANDLE(QORIZEQDimensionElements)
class QORIZEQDimensionElements : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDimensionElements, QORBaseUnknown)
  virtual HRESULT SetElements(QORIZEQList* elements) = 0;
  virtual HRESULT GetElements(QORIZEQList** elements) = 0;
};
