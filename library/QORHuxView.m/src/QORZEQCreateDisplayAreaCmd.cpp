#include "QORZEQOneViewCmd.h"
#include "component/Registration.h"

// Gives the selected view a display area.
class QORZEQCreateDisplayAreaCmd : public QORZEQOneViewCmd {
public:
  QORZEQCreateDisplayAreaCmd()
      : QORZEQOneViewCmd("QORZEQCreateDisplayAreaCmd", &QORIZEQViewServices::CreateDisplayArea) {}
};

QOR_COMMAND(QORZEQCreateDisplayAreaCmd, QORZEQOneViewCmd)
