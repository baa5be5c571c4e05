/*
 * Passes the service's ActivateView to QORZEQOneViewCmd, which applies it to the selection.
 */
#include "QORZEQCmdActivateView.h"

#include "component/Registration.h"

QORZEQCmdActivateView::QORZEQCmdActivateView() : QORZEQOneViewCmd("ActivateView", &QORIZEQViewServices::ActivateView) {}

QOR_COMMAND(QORZEQCmdActivateView, QORZEQOneViewCmd)
