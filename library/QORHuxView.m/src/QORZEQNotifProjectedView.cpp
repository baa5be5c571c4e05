/*
 * Registers the notification class with QORNotification as its base.
 */
#include "QORZEQNotifProjectedView.h"

#include "component/Registration.h"

QOR_CLASS(QORZEQNotifProjectedView, QORNotification)
