#include "QORZEQOneViewCmd.h"
#include "component/Registration.h"

// Takes the display area of the selected view away.
class QORZEQRemoveDisplayAreaCmd : public QORZEQOneViewCmd {
public:
  QORZEQRemoveDisplayAreaCmd()
      : QORZEQOneViewCmd("QORZEQRemoveDisplayAreaCmd", &QORIZEQViewServices::RemoveDisplayArea) {}
};

QOR_COMMAND(QORZEQRemoveDisplayAreaCmd, QORZEQOneViewCmd)
