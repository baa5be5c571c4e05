#pragma once

#include "QOREZEQ3DCustomHandle.h"

// The handles of a selected text, symbol or frame. Its corners turn while the switch "SelectRotate" is on.
class QOREZEQ3DCustomHandleText : public QOREZEQ3DCustomHandle {
protected:
  QORCommand* CreateAgent(QORBaseUnknown* annotation) override;
  void ReleaseAgent(QORCommand* agent) override;
};
