#pragma once

#include "annotation/Annotation.h"
#include "component/Services.h"

QOR_HANDLE(QORIXOVBasicDimensionMaker)
class QORIXOVBasicDimensionMaker : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVBasicDimensionMaker, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Workbench, 53};

  // Appends to the list of a tolerance the theoretically exact dimensions that locate its support from its datums, and
  // to that of a reference frame those between its datums. Along each direction of the datum planes they are a chain
  // that begins at a datum; what lies askew has an angle. Unless `cartesian` is set, an even pattern about an axis has
  // its diameter, one angle to a further datum and one pitch. What is level, square or listed already is left out.
  virtual HRESULT CreateBasicDimensions(QORIZEQ* annotation, bool cartesian) = 0;
};
