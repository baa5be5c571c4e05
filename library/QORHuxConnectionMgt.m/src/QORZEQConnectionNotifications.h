#pragma once

// What the repair dialog asks of its command. The command's agents know them by their class names.

#include "component/Events.h"

class QORZEQStartConnectionNotification : public QORNotification {};
class QORZEQEndConnectionNotification : public QORNotification {};
class QORZEQCheckValidityNotification : public QORNotification {};
class QORZEQStopAutoModeNotification : public QORNotification {};
class QORZEQSkipConnectionNotification : public QORNotification {};
class QORZEQDeleteConnectionNotification : public QORNotification {};
// From the command to itself: the automatic walk has left its last link behind.
class QORZEQEndLastConnectionNotification : public QORNotification {};
