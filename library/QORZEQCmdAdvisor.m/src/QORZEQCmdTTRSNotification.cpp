/*
 * Hands out the hole pattern of an analysis with its two sides, and registers the result and undo
 * notifications as classes of the component framework.
 */
#include "QORZEQCmdTTRSNotification.h"

#include "component/Registration.h"

HRESULT QORZEQCmdTTRSNotification::GetHolePattern(QORITTRS** pattern, QORITTRS** sideA, QORITTRS** sideB) const {
  if (!pattern || !sideA || !sideB) return E_FAIL;
  Give(sideA, analysis_.holes.sideA);
  Give(sideB, analysis_.holes.sideB);
  return Give(pattern, analysis_.holes.pattern);
}

QOR_CLASS(QORZEQCmdTTRSNotification, QORNotification)
QOR_CLASS(QORZEQCmdTTRSUndoNotification, QORNotification)
