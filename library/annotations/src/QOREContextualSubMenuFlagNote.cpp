#include "command/Behaviours.h"
#include "component/Registration.h"

// A double click on a flag note edits its hyperlinks, so its label has an entry in the menu.
class QOREContextualSubMenuFlagNote : public QORExtIContextualSubMenu {
public:
  QOREContextualSubMenuFlagNote() { Head = std::make_unique<QORCmdStarter>("ZEQEditFlagNotelabel"); }
};

QOR_EXTENSION(QOREContextualSubMenuFlagNote, "QORZEQFlagNote", QORIContextualSubMenu)
