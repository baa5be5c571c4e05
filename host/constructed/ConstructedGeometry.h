#pragma once

// Geometry that a set builds on the TTRS of a part, and that can carry annotations in its turn.

#include "component/Services.h"
#include "geometry/Geometry.h"
#include "geometry/Product.h"
#include "ttrs/TTRS.h"

class QORIXOVSet;

// Constructed geometry of any kind.
QOR_HANDLE(QORITTRSGeometry)
class QORITTRSGeometry : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORITTRSGeometry, QORBaseUnknown, "0DB7D528-5C0D-4F0E-A72F-A47E0A958A16")
};

QOR_HANDLE(QORIZEQTTRSComponent)
class QORIZEQTTRSComponent : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQTTRSComponent, QORBaseUnknown, "E702236A-E8EE-426C-AB01-D2DCE4E93223")
  // A copy. Its own TTRS comes first; for a thread those of its two planes follow.
  virtual HRESULT GetTTRSList(QORITTRSList** list) = 0;
};

QOR_HANDLE(QORIXOVGeometry)
class QORIXOVGeometry : public QORIZEQTTRSComponent {
  QOR_INTERFACE(QORIXOVGeometry, QORIZEQTTRSComponent)
};

// The geometry of a thread.
QOR_HANDLE(QORIZEQThreadLimits)
class QORIZEQThreadLimits : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQThreadLimits, QORBaseUnknown, "8BC97D07-5C41-4FFF-BFCC-2A451B4E3031")
  // The planes where it begins and where it ends.
  virtual HRESULT GetLimits(QORBaseUnknown** first, QORBaseUnknown** second) = 0;
};

// What it makes follows the TTRS that it is built on, and has a TTRS of its own that is tied to that one.
QOR_HANDLE(QORIXOVGeometryFactory)
class QORIXOVGeometryFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVGeometryFactory, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Workbench, 40};

  // On the wall of a threaded hole or shaft. Fails when the set has the geometry of that wall already.
  virtual HRESULT CreateThread(QORITTRS* wall, QORIXOVSet* set, QORBaseUnknown** geometry) = 0;
  // From one edge, or from straight edges that continue each other.
  virtual HRESULT CreateCurve(QORITTRS* chain, QORIXOVSet* set, QORBaseUnknown** geometry) = 0;
};

// The component of this name comes with the electrical workbench, and is normally absent.
QOR_HANDLE(QORIElectricalTolerancingCurve)
class QORIElectricalTolerancingCurve : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIElectricalTolerancingCurve, QORBaseUnknown, "9AFF3A0A-478E-416C-999F-229CEF61F94E")
  static constexpr const char* ComponentName = "QORElectricalTolerancingCurve";
  // A count of 0 or a failure: an ordinary selection.
  virtual HRESULT IsCurve(const QORSO& selection, int* count) = 0;
};
