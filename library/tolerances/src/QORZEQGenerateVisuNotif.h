#pragma once

#include "component/Events.h"

// A frame of a tolerance dialog tells its father that it has written a change into the annotation.
class QORZEQGenerateVisuNotif : public QORNotification {};
