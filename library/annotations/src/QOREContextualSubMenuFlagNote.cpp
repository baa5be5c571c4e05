#include "QORZEQPermissions.h"
#include "command/Behaviours.h"
#include "component/Registration.h"

// A double click on a flag note edits its hyperlinks, so its label has an entry in the menu.
class QOREContextualSubMenuFlagNote : public QORExtIContextualSubMenu {
public:
  QORCmdAccess* GetContextualSubMenu() override {
    Head = QORZEQEditionAllowed(this) ? std::make_unique<QORCmdStarter>("ZEQEditFlagNotelabel") : nullptr;
    return Head.get();
  }
};

QOR_EXTENSION(QOREContextualSubMenuFlagNote, "QORZEQFlagNote", QORIContextualSubMenu)
