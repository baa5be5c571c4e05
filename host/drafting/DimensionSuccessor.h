#pragma once

#include "drafting/Dimension.h"

// The drawing of a dimension that takes the place of another one.
QOR_HANDLE(QORIDrwDimSuccessor)
class QORIDrwDimSuccessor : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwDimSuccessor, QORBaseUnknown)
  // Takes the place beside the measured figure and what no setting holds: where a cone is measured, the designation of
  // a thread, the symbols of its limits, and on the same geometry the outlines at which it ends. It comes last, after
  // everything else that changes the measure was copied.
  virtual HRESULT TakeOverFrom(QORIDrwDimDimension* former) = 0;
};
