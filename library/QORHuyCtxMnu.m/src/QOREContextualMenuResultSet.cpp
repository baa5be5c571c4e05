#include "QORZEQMenuEntries.h"
#include "QORZEQMenuToolbox.h"
#include "command/Behaviours.h"
#include "component/Registration.h"

// What an analysis has left behind can only be switched on and off.
class QOREContextualMenuResultSet : public QORExtIContextualMenu {
public:
  QOREContextualMenuResultSet() {
    QORZEQMenuToolbox::AddSeparator(Menu);
    QORZEQMenuToolbox::Add(Menu, QORZEQMenuEntry::SwitchSet);
  }
};

QOR_EXTENSION(QOREContextualMenuResultSet, "QORZEQResultSet", QORIContextualMenu)
