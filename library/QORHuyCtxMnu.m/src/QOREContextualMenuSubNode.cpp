#include "command/Behaviours.h"
#include "component/Registration.h"

// A node of the tree below a set has the host's own entries, and no others.
class QOREContextualMenuSubNode : public QORExtIContextualMenu {};

QOR_EXTENSION(QOREContextualMenuSubNode, "QORZEQSubNode", QORIContextualMenu)
