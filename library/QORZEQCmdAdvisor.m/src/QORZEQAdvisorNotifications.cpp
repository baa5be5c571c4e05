/*
 * Stores the reference frame that a notification carries from the window to the command; given
 * null, both setters report failure, but the base one keeps the former frame and the selected one
 * drops it.
 */
#include "QORZEQAdvisorNotifications.h"

#include "component/Registration.h"

HRESULT QORZEQRefFrameNotif::SetReferenceFrame(QORIZEQReferenceFrame* frame) {
  if (frame) frame_ = frame;
  return OkIf(frame);
}

HRESULT QORZEQRefFrameSelectedNotif::SetReferenceFrame(QORIZEQReferenceFrame* frame) {
  frame_ = frame;
  return OkIf(frame);
}

QOR_CLASS(QORZEQRefFrameAddNotif, QORNotification)
QOR_CLASS(QORZEQRefFrameEditNotif, QORNotification)
QOR_CLASS(QORZEQRefFrameRemoveNotif, QORNotification)
QOR_CLASS(QORZEQRefFrameSelectedNotif, QORNotification)
QOR_CLASS(QORZEQRefFrameUnSelectNotif, QORNotification)
QOR_CLASS(QORZEQToleranceAllTypesNotif, QORNotification)
QOR_CLASS(QORZEQToleranceByTypeNotif, QORNotification)
QOR_CLASS(QORZEQToleranceToCreateNotif, QORNotification)
