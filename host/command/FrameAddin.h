#pragma once

#include "component/Handle.h"

class QORFrmLayout;

// The component that follows the windows for the workbench. It lives as long as the frame.
QOR_HANDLE(QORIFrameAddin)
class QORIFrameAddin : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIFrameAddin, QORBaseUnknown)
  static constexpr const char* ComponentName = "QORDocumentSubscriptions";
  // Before the first window opens.
  virtual void Follow(QORFrmLayout& layout) = 0;
};
