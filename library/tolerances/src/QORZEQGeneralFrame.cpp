/*
 * Stacks the modifiers above the zone of one tolerance and handles the button that takes the
 * zone's direction away. Clearing writes the zone kind, the flag and the direction first and sends
 * the notification last, so that whoever listens finds the change complete.
 */
#include "QORZEQGeneralFrame.h"

#include "annotation/Tolerance.h"
#include "component/Registration.h"

QORZEQGeneralFrame::QORZEQGeneralFrame(QORDialog* parent, const QORString& name, QORIZEQ* annotation, int style)
    : QORZEQToleranceEditFrame(parent, name, annotation, style) {
  // Without an annotation both frames stay null, and so do the getters' results.
  if (!Annotation) return;
  modifiers_ = new QORZEQModifiersFrame(this, "Modifiers", Annotation, 0);
  zone_ = new QORZEQTolZoneFrame(this, "ToleranceZone", Annotation, 0);
  zone_->SetSensitivity(QORDlgEnabledIf(Options.direction));
  QORDlgPushButton* clear = zone_->GetCheckSelectionButton();
  AddAnalyseNotificationCB(clear, clear->GetPushBActivateNotification(), [this](auto...) { OnClearDirection(); });
  SetVerticalAttachment(0, 0, {modifiers_, zone_});
}

void QORZEQGeneralFrame::OnClearDirection() {
  if (const QORIZEQToleranceZone_var zone = Annotation)
    zone->SetZoneKind(Options.cylindricalZone ? QORZEQCylindricalZone : QORZEQOwnZone);
  Attributes.SetBoolean("PerpendicularDirectionValuated", false);
  zone_->ResetDirection("PerpendicularDirection");
  zone_->ShowSelectionText();
  SendGenerateVisu();
}

QOR_CLASS(QORZEQGeneralFrame, QORZEQToleranceEditFrame)
