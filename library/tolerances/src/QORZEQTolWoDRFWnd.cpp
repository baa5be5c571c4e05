#include "QORZEQTolWoDRFWnd.h"

#include "component/Registration.h"

QORZEQTolWoDRFWnd::QORZEQTolWoDRFWnd(QORIZEQ* tolerance)
    : QORZEQToleranceWnd("QORZEQTolWoDRFWnd", tolerance, QORZEQDirectedZone) {}

QOR_CLASS(QORZEQTolWoDRFWnd, QORZEQToleranceWnd)
