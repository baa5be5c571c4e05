/*
 * Puts up a dialog on an existing datum target as soon as the command is constructed and, on
 * confirmation, brings the target's form and TTRS level up to date.
 */
#include "QORZEQCmdSemanticTargetCreation.h"

#include "component/Registration.h"
#include "ttrs/Versioning.h"

QORZEQCmdSemanticTargetCreation::QORZEQCmdSemanticTargetCreation(QORIZEQDatumTarget* target)
    : QORZEQCmdCreationSequence(QORZEQModeEdition) {
  SetResourceIdentifier("QORZEQCmdSemanticTargetCreation");
  Annotation = target;
  // CreatePanel reads Annotation, so this comes after the assignment; without a datum target it
  // fails and the command asks to be destroyed.
  if (FAILED(CreatePanel())) RequestDelayedDestruction();
}

HRESULT QORZEQCmdSemanticTargetCreation::GetStyleType(QORListValQORUnicodeString& names) {
  names.Append("DatumTarget");
  return S_OK;
}

HRESULT QORZEQCmdSemanticTargetCreation::CreatePanel() {
  const QORIZEQDatumTarget_var target = Annotation;
  if (!target) return E_FAIL;
  panel_ = new QORZEQDatumTargetWind(target, true);
  Panel = panel_;
  panel_->SetVisibility(QORDlgShow);
  return S_OK;
}

bool QORZEQCmdSemanticTargetCreation::ConfirmPanel() {
  if (panel_->IsFormless()) panel_->SetTargetForm(QORZEQNoForm);
  UpgradeTTRSVersion();
  return true;
}

void QORZEQCmdSemanticTargetCreation::UpgradeTTRSVersion() {
  constexpr int FirstCurrentVersion = 51805, UpgradedLevel = 1;
  const auto versions = CreateQORITTRSVersionningServices();
  int version = 0, level = 0;
  if (!versions || FAILED(versions->GetVersion(Annotation, version, level))) return;
  // Version 51804 at level 0 goes to level 1; version 51805, or level 1 already, is left alone.
  if (version < FirstCurrentVersion && level < UpgradedLevel) versions->Upgrade(Annotation, UpgradedLevel);
}

QOR_CLASS(QORZEQCmdSemanticTargetCreation, QORZEQCmdCreationSequence)
