#pragma once

#include "QORZEQMessageBoxes.h"
#include "component/Catalogues.h"
#include "dialog/Windows.h"
#include "model/CutAndPaste.h"

// What sets, views and captures share: nothing travels with them, and a deletion that they refuse is explained.
class QORZEQContainerCCP : public ObjectCCP_EARLYSPEC {
public:
  int BoundaryExtract(QORBoundary&) override { return 1; }

protected:
  static int RefuseRemoval(const char* box, const char* titleKey, const char* messageKey) {
    QORZEQWarn(box, "QORZEQCommand", titleKey, messageKey);
    return 0;
  }
};
