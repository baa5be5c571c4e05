#pragma once

#include "QOREZEQ3DCustomHandle.h"

// The handles of a selected dimension, as the user's options want them.
class QOREZEQ3DCustomHandleDim : public QOREZEQ3DCustomHandle {
protected:
  QORCommand* CreateAgent(QORBaseUnknown* annotation) override;
};
