#pragma once

// What the user says that the geometry of a TTRS is to count as.

#include "ttrs/TTRS.h"

QOR_HANDLE(QORIVbeParm)

// Answered by a TTRS once its factory has prepared it.
QOR_HANDLE(QORITTRSCanonicityRespec)
class QORITTRSCanonicityRespec : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORITTRSCanonicityRespec, QORBaseUnknown, "8F7A6010-F50E-4525-95B7-F18B8836EAD7")
  enum Mode { FromGeometry = 0, ByMathematics = 1, OtherGeometry = 2, Locked = 3 };
  // Origin and direction have three numbers each; the size is a diameter.
  enum Index { Origin = 1, Direction = 4, Size = 7 };

  // By mathematics and when locked, an update takes class, reference geometry and size from what is set here.
  virtual HRESULT GetMode(int* mode) = 0;
  virtual HRESULT SetMode(int mode) = 0;
  virtual HRESULT GetClass(int* code) = 0;
  virtual HRESULT SetClass(int code) = 0;
  // Counts for a sphere or cylinder by mathematics. While it is undecided, one with a size is a feature of size.
  virtual HRESULT SetFeatureOfSizeStatus(int status) = 0;
  // Live, in metres; the same as a number, in millimetres.
  virtual HRESULT GetParameter(int index, QORIVbeParm** parameter) = 0;
  virtual HRESULT GetValue(int index, double* value) = 0;
};
