#pragma once

#include "component/Services.h"

class QORPathElement;
class QORSO;

// Spreads a pick to the geometry that belongs with it.
QOR_HANDLE(QORIXOVPropagation)
class QORIXOVPropagation : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVPropagation, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Workbench, 55};
  enum Mode {
    Canonicity = 1,  // the faces that continue the plane, cylinder or sphere of the picked one
    // The same face in every member of its pattern, and equal holes, pins or spheres that begin in one plane with them;
    // without a pattern, all equal spheres, and equal cylinders or threads that are parallel or lie round a hub.
    Pattern = 2,
    UserFeature = 3,
  };
  enum Kind { None = 0, Cylinder = 1, Sphere = 2, OtherSurface = 3, Thread = 6 };
  virtual Kind GetPropagationKind(const QORPathElement& path) = 0;
  // Adds the paths of the geometry, that of the pick included, in the instance of the pick. Fails where the mode
  // doesn't apply.
  virtual HRESULT Propagate(const QORPathElement& path, Mode mode, QORSO& paths) = 0;
  // Equal cylinders, spheres or threads, or one face in several members of a pattern or instances of its part.
  virtual bool AreAlike(const QORPathElement& a, const QORPathElement& b) = 0;
};
