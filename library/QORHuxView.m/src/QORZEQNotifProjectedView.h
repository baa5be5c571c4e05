#pragma once

#include "component/Events.h"

// Asks for the projected view in one direction; the direction is the kind of that view.
class QORZEQNotifProjectedView : public QORNotification {
public:
  void SetDirection(int direction) { direction_ = direction; }
  int GetDirection() const { return direction_; }

private:
  int direction_ = 0;
};
