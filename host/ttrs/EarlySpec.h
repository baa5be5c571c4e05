#pragma once

#include <array>

#include "component/Handle.h"

// The reference geometry of a TTRS by the names "MRGEPoint", "MRGELine" and "MRGEPlane".
QOR_HANDLE(QORIEarlySpec)
class QORIEarlySpec : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIEarlySpec, QORBaseUnknown)
  // A point in millimetres, then a direction of length 1000. Fails for what its class doesn't have.
  virtual HRESULT GetValues(const char* name, std::array<double, 6>& values) = 0;
};
