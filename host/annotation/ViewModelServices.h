#pragma once

#include "annotation/View.h"
#include "component/Components.h"

QOR_HANDLE(QORIZEQViewModelServices)
class QORIZEQViewModelServices : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQViewModelServices, QORBaseUnknown)
  static constexpr const char* ComponentName = "QORZEQViewModelServices";

  // What the front view shows, seen from the left, right, top, bottom or rear, as the kind says. It isn't activated.
  virtual HRESULT CreateProjectedView(QORIZEQView* mother, int kind, QORIZEQView** view, QORIXOVSet* set) = 0;
  // Whether the view is linked to an axis system.
  virtual HRESULT IsOnAxisSystem(QORIZEQView* view, int* flag) = 0;
};
