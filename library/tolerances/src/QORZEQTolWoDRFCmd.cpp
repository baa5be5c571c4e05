#include "QORZEQTolWoDRFCmd.h"

#include "QORZEQTolWoDRFWnd.h"
#include "annotation/Set.h"
#include "component/Registration.h"

QORZEQTolWoDRFCmd::QORZEQTolWoDRFCmd(int code, QORITTRS* support, QORBaseUnknown* context, const QORMathPoint& point,
                                     bool onPattern, QORCommandMode commandMode)
    : QORZEQToleranceCmd(code, support, context, point, onPattern, commandMode) {
  SetResourceIdentifier("QORZEQTolWoDRFCmd");
}

QORZEQTolWoDRFCmd::QORZEQTolWoDRFCmd(QORBaseUnknown* tolerance) {
  SetResourceIdentifier("QORZEQTolWoDRFCmd");
  Edit(tolerance);
}

QORIZEQ* QORZEQTolWoDRFCmd::CreateZEQ(QORIZEQFactory* factory) {
  QORIZEQ_var tolerance;
  if (factory) factory->CreateToleranceWithoutDRF(tolerance.Out(), Code);
  return tolerance.Detach();
}

// The straightness of an axis, flatness and the position of a pattern stay beside the value of their dimension.
HRESULT QORZEQTolWoDRFCmd::AnalyseZEQSelectedForOffset() {
  constexpr int BesideTheValue[] = {3, 4, 6, 7, 8, 17, 18, 20};
  return OkIf(!std::ranges::count(BesideTheValue, Code));
}

QORZEQToleranceWnd* QORZEQTolWoDRFCmd::NewPanel() {
  return Is<QORIZEQUnreferencedTolerance>(Annotation) ? new QORZEQTolWoDRFWnd(Annotation) : nullptr;
}

QOR_CLASS(QORZEQTolWoDRFCmd, QORZEQToleranceCmd)
