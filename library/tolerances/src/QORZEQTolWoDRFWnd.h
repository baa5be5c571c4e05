#pragma once

#include "QORZEQToleranceWnd.h"

// The dialog of a tolerance that refers to no datum.
class QORZEQTolWoDRFWnd : public QORZEQToleranceWnd {
public:
  explicit QORZEQTolWoDRFWnd(QORIZEQ* tolerance);
};
