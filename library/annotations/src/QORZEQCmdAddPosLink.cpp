#include "QORZEQCmdAddPosLink.h"

#include "annotation/Note.h"
#include "component/Registration.h"

HRESULT QORZEQCmdAddPosLink::BuildGraph() {
  BuildLinkStates(Action(&QORZEQCmdAddPosLink::ActAddPositionLink));
  return S_OK;
}

// A roughness symbol holds where its surface meets the plane.
bool QORZEQCmdAddPosLink::ActAddPositionLink() {
  const bool standsOnSurface = Is<QORIZEQRoughness>(Current) && Is<QORITTRS>(Target);
  return LinkToTarget(QORIZEQLinkServices::Position, standsOnSurface ? QORAnchorInPlane : QORAnchorOwnPoint);
}

QOR_COMMAND(QORZEQCmdAddPosLink, QORZEQCmdAddLeader, QORIRepeatableCommand)
