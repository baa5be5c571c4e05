#include "QORZEQCmdAddOriLink.h"

#include "component/Registration.h"

HRESULT QORZEQCmdAddOriLink::BuildGraph() {
  BuildLinkStates(Action(&QORZEQCmdAddOriLink::ActAddOrientationLink));
  return S_OK;
}

bool QORZEQCmdAddOriLink::ActAddOrientationLink() {
  return LinkToTarget(QORIZEQLinkServices::Orientation, QORAnchorOwnPoint);
}

QOR_COMMAND(QORZEQCmdAddOriLink, QORZEQCmdAddLeader, QORIRepeatableCommand)
