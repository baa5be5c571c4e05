/*
 * Registers the notification class as one derived from QORNotification.
 */
#include "QORZEQGenerateVisuNotif.h"

#include "component/Registration.h"

QOR_CLASS(QORZEQGenerateVisuNotif, QORNotification)
