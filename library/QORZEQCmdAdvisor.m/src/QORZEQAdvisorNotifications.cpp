#include "QORZEQAdvisorNotifications.h"

#include "component/Registration.h"

QOR_CLASS(QORZEQRefFrameAddNotif, QORNotification)
QOR_CLASS(QORZEQRefFrameEditNotif, QORNotification)
QOR_CLASS(QORZEQRefFrameRemoveNotif, QORNotification)
QOR_CLASS(QORZEQRefFrameSelectedNotif, QORNotification)
QOR_CLASS(QORZEQRefFrameUnSelectNotif, QORNotification)
QOR_CLASS(QORZEQToleranceAllTypesNotif, QORNotification)
QOR_CLASS(QORZEQToleranceByTypeNotif, QORNotification)
QOR_CLASS(QORZEQToleranceToCreateNotif, QORNotification)
