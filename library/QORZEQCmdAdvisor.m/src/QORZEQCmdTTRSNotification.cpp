#include "QORZEQCmdTTRSNotification.h"

#include "component/Registration.h"

QOR_CLASS(QORZEQCmdTTRSNotification, QORNotification)
QOR_CLASS(QORZEQCmdTTRSUndoNotification, QORNotification)
