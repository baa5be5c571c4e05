#include "command/Behaviours.h"
#include "component/Registration.h"

// Sets and the nodes below them add nothing to the menus that the host builds.
class QOREZEQContextualSubMenu : public QORExtIContextualSubMenu {};

QOR_EXTENSION(QOREZEQContextualSubMenu, "QORZEQSet QORZEQSubNode", QORIContextualSubMenu)
