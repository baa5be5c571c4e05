#pragma once

#include <array>
#include <vector>

#include "component/Handle.h"
#include "math/Math.h"

// Gaps in the extension lines of a dimension, where they cross something else. A radius and a diameter don't answer.
QOR_HANDLE(QORIDrwDimInterruptions)
class QORIDrwDimInterruptions : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwDimInterruptions, QORBaseUnknown)
  // How many each line has.
  virtual HRESULT GetInterruptions(int* first, int* second) = 0;
  // On the line that is nearest to the two points. Fails when no piece of it lies between them.
  virtual HRESULT AddInterruption(const QORMathPoint2D& from, const QORMathPoint2D& to) = 0;
  virtual HRESULT RemoveInterruptions() = 0;
};

namespace host {

class Feature;

// Two points for each gap, in the coordinates of the view. Gaps keep their distance from the geometry.
std::vector<QORMathPoint2D> InterruptionsOf(const Feature& dimension);

}  // namespace host
