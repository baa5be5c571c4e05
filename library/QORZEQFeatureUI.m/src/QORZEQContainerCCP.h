#pragma once

#include "component/Catalogues.h"
#include "dialog/Windows.h"
#include "model/CutAndPaste.h"

// What sets, views and captures share: nothing travels with them, and a deletion that they refuse is explained.
class QORZEQContainerCCP : public ObjectCCP_EARLYSPEC {
public:
  int BoundaryExtract(QORBoundary&) override { return 1; }

protected:
  static int RefuseRemoval(const char* box, const char* titleKey, const char* messageKey) {
    QORDlgNotify::Show(box, QORDlgNfyWarning, QORMsgCatalog::BuildMessage("QORZEQCommand", messageKey),
                       QORMsgCatalog::BuildMessage("QORZEQCommand", titleKey));
    return 0;
  }
};
