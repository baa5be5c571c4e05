#pragma once

// What the advisor's window asks of its command.

#include "annotation/Datum.h"
#include "component/Events.h"
#include "knowledge/Expert.h"

// Base of those that are about one reference frame.
class QORZEQRefFrameNotif : public QORNotification {
public:
  QORIZEQReferenceFrame_var frame;
};

class QORZEQRefFrameAddNotif : public QORNotification {};
class QORZEQRefFrameEditNotif : public QORZEQRefFrameNotif {};
class QORZEQRefFrameRemoveNotif : public QORZEQRefFrameNotif {};
// Without a frame when no line is selected.
class QORZEQRefFrameSelectedNotif : public QORZEQRefFrameNotif {};
class QORZEQRefFrameUnSelectNotif : public QORNotification {};

class QORZEQToleranceAllTypesNotif : public QORNotification {};

class QORZEQToleranceByTypeNotif : public QORNotification {
public:
  int type = QORIZEQUsedKinds::AllTypes;
};

class QORZEQToleranceToCreateNotif : public QORNotification {
public:
  std::optional<QORZEQExpertKind::Flag> kind;  // nothing when a button was unchecked
};
