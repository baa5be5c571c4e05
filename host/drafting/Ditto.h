#pragma once

// A detail is a small drawing that is kept in a catalogue. A ditto shows one, scaled and turned.

#include "component/Lists.h"

class QORISketch;

QOR_HANDLE(QORI2DDetail)
class QORI2DDetail : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORI2DDetail, QORBaseUnknown)
};

QOR_HANDLE(QORI2DDitto)
class QORI2DDitto : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORI2DDitto, QORBaseUnknown)
  virtual HRESULT GetDetail(QORI2DDetail** detail) = 0;
};

// Answered by dittos.
QOR_HANDLE(QORIADrawingComponent)
class QORIADrawingComponent : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIADrawingComponent, QORBaseUnknown)
  // Above 0.
  virtual HRESULT GetScale(double* scale) = 0;
  virtual HRESULT SetScale(double scale) = 0;
  virtual HRESULT GetAngle(double* radians) = 0;
  virtual HRESULT SetAngle(double radians) = 0;
};

class QORDfsDittoServices {
public:
  static HRESULT CreateDitto(QORISketch* sketch, QORI2DDetail* detail, QORI2DDitto** ditto);
  // Scale and angle stay.
  static HRESULT ReplaceDetail(QORI2DDitto* ditto, QORI2DDetail* detail);
};
