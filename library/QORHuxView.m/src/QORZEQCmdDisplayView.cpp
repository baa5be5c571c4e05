#include "QORZEQOneViewCmd.h"
#include "component/Registration.h"

// Shows the selected view from the front.
class QORZEQCmdDisplayView : public QORZEQOneViewCmd {
public:
  QORZEQCmdDisplayView() : QORZEQOneViewCmd("QORZEQCmdDisplayView", &QORIZEQViewServices::DisplayView) {}
};

QOR_COMMAND(QORZEQCmdDisplayView, QORZEQOneViewCmd)
