/*
 * Gives the inherited link query its own window, built once on the main window; without one the
 * step fails.
 */
#include "QORZEQTextQryLinkWnd.h"
#include "command/Application.h"
#include "component/Registration.h"

// Shows what an annotation is linked to.
class QORZEQCmdTextQryLink : public QORDrwTextQryLinkCmd {
protected:
  HRESULT CreatePanel() override {
    if (!Panel && QORMainWindow()) Panel = new QORZEQTextQryLinkWnd(QORMainWindow());
    return OkIf(Panel);
  }
};

QOR_COMMAND(QORZEQCmdTextQryLink, QORDrwTextQryLinkCmd)
