#pragma once

#include "visual/Pictures.h"

QOR_HANDLE(QORI3DGeoVisu)
class QORI3DGeoVisu : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORI3DGeoVisu, QORBaseUnknown)
  // The object as it looks now; empty when it has no picture.
  virtual QOR3DRep_var GiveRep() = 0;
};

QOR_HANDLE(QORI2DGeoVisu)
class QORI2DGeoVisu : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORI2DGeoVisu, QORBaseUnknown)
  // In the coordinates of the drawing's view.
  virtual HRESULT Get2DRepresentation(QOR2DRep** rep) = 0;
};

// Base of the extensions that draw an object.
class QORExtIVisu : public QORI3DGeoVisu {
public:
  QOR3DRep_var GiveRep() final {
    const QOR3DRep_var rep = BuildRep();
    if (rep) rep->SetPictured(GetImpl());
    return rep;
  }

protected:
  virtual QOR3DRep_var BuildRep() = 0;
};
