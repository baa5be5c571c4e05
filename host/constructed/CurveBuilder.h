#pragma once

#include "component/Lists.h"

class QORITTRS;

// Says which edges make a curve. Components are created by name; a workbench may bring its own.
QOR_HANDLE(QORIZEQCurveBuilder)
class QORIZEQCurveBuilder : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQCurveBuilder, QORBaseUnknown)
  static constexpr const char* Default = "QORZEQCreateCurveTest";

  // Succeeds when the elements of the TTRS are one curve.
  virtual HRESULT Examine(QORITTRS* chain) = 0;
};
