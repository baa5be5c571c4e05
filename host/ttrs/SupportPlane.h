#pragma once

#include "component/Unknown.h"
#include "math/Math.h"

class QORDbcMath {
public:
  // Of a plane, a planar face, an axis system or a curve of a sketch; in its own part, or for a connector in its
  // product.
  static HRESULT GetPlaneFromSupport(QORBaseUnknown* support, QORMathPlane& plane);
};
