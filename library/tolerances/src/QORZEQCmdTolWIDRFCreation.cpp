/*
 * Supplies what the tolerance command needs for tolerances that refer to a reference frame: the
 * new annotation with its frame attached, the codes accepted for an offset, and the panel.
 */
#include "QORZEQCmdTolWIDRFCreation.h"

#include "QORZEQTolWiDRFWnd.h"
#include "annotation/Set.h"
#include "component/Registration.h"

QORZEQCmdTolWIDRFCreation::QORZEQCmdTolWIDRFCreation(int code, QORITTRS* support, QORBaseUnknown* context,
                                                     QORBaseUnknown* referenceFrame, const QORMathPoint& point,
                                                     bool onPattern, QORCommandMode commandMode)
    : QORZEQToleranceCmd(code, support, context, point, onPattern, commandMode), referenceFrame_(referenceFrame) {
  SetResourceIdentifier("QORZEQCmdTolWIDRFCreation");
}

QORZEQCmdTolWIDRFCreation::QORZEQCmdTolWIDRFCreation(QORBaseUnknown* tolerance) {
  SetResourceIdentifier("QORZEQCmdTolWIDRFCreation");
  Edit(tolerance);
}

QORIZEQ* QORZEQCmdTolWIDRFCreation::CreateZEQ(QORIZEQFactory* factory) {
  QORIZEQ_var tolerance;
  if (!factory || FAILED(factory->CreateToleranceWithDRF(tolerance.Out(), Code))) return nullptr;
  // A frame that came with the constructor is attached at once; the edition leaves referenceFrame_
  // null.
  if (referenceFrame_) QORIZEQAssociatedRefFrame_var(tolerance)->SetReferenceFrame(referenceFrame_);
  // Detach passes the reference on to the caller; otherwise the smart pointer would release it on
  // return.
  return tolerance.Detach();
}

// Profiles and run-outs hold the surface, not what a dimension measures, so they stand off its line.
HRESULT QORZEQCmdTolWIDRFCreation::AnalyseZEQSelectedForOffset() {
  // Both ends count: 19 and 26 are accepted, 18 and 27 are not.
  constexpr int FirstProfile = 19, LastRunOut = 26;
  return OkIf(Code == NoCode || (Code >= FirstProfile && Code <= LastRunOut));
}

QORZEQToleranceWnd* QORZEQCmdTolWIDRFCreation::NewPanel() {
  return Is<QORIZEQToleranceWithDRF>(Annotation) ? new QORZEQTolWiDRFWnd(Annotation) : nullptr;
}

QOR_CLASS(QORZEQCmdTolWIDRFCreation, QORZEQToleranceCmd)
