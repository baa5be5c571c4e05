#pragma once

#include "component/Lists.h"

// What an object depends on, and what depends on it. Both append to the list, and duplicates stay.
QOR_HANDLE(QORIStructureAnalyse)
class QORIStructureAnalyse : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIStructureAnalyse, QORBaseUnknown)
  virtual void GetParents(QORListValQORBaseUnknown_var& parents) = 0;
  virtual void GetChildren(QORListValQORBaseUnknown_var& children) = 0;
};
