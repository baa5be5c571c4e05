#pragma once

#include "component/Handle.h"

// Answered by TTRS. One that has gone into a larger one can't be deleted: it is a member of that, and the same geometry
// gives the same TTRS, so that somebody else may hold it.
QOR_HANDLE(QORIZEQUserSurface)
class QORIZEQUserSurface : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQUserSurface, QORBaseUnknown)
  virtual void SetReplaced(bool replaced) = 0;
  // Replaced, and with neither a name nor an annotation or view of its own.
  virtual bool IsLeftOver() = 0;
  // The surface that takes its place is found under the name that a user has given to this one, unless it has its own.
  virtual void GiveNameTo(QORBaseUnknown* successor) = 0;
};
