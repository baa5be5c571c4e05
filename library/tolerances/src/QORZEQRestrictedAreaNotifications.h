#pragma once

#include "component/Events.h"

// From the dialog of a restricted area to its command: the field of the first or second area was chosen, or its
// reconnection button was pressed.
class QORZEQUIRestrictedAreaFirstNotification : public QORNotification {};
class QORZEQUIRestrictedAreaSecondNotification : public QORNotification {};
class QORZEQUIConnectionMgtFirstNotification : public QORNotification {};
class QORZEQUIConnectionMgtSecondNotification : public QORNotification {};
