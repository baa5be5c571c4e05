#pragma once

#include "annotation/Annotation.h"
#include "component/Services.h"

QOR_HANDLE(QORIXOVBasicDimensionMaker)
class QORIXOVBasicDimensionMaker : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVBasicDimensionMaker, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Workbench, 53};

  // Appends to the list of a tolerance the distances and angles that locate its support from its datums, and the
  // members of a pattern from each other; to that of a reference frame those between its datums. Axes and centres are
  // located along the two directions of their view when `cartesian` is set, else by their direct distance. What is
  // implied (no distance, a right angle) or listed already is left out.
  virtual HRESULT CreateBasicDimensions(QORIZEQ* annotation, bool cartesian) = 0;
};
