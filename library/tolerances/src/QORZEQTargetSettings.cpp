#include "QORZEQTargetSettings.h"

#include "QORZEQDatumToolbox.h"
#include "QORZEQLabels.h"
#include "model/FeatureInterfaces.h"

QORZEQTargetSettings QORZEQTargetSettings::Of(QORBaseUnknown* target) {
  QORZEQTargetSettings settings;
  const QORISpecAttrAccess_var access = target;
  if (!access) return settings;
  settings.isNamedAutomatically = access->GetBoolean(access->GetAttributeKey("NomageAuto"));
  settings.form = static_cast<QORZEQTargetForm>(access->GetInteger(access->GetAttributeKey("TargetForm")));
  if (const auto label = QORZEQParameterOf(target, "FreeLabel")) label->GetText(settings.freeLabel);
  if (const auto size = QORZEQParameterOf(target, "FirstDim")) size->GetReal(&settings.firstSize);
  if (const auto size = QORZEQParameterOf(target, "SecondDim")) size->GetReal(&settings.secondSize);
  return settings;
}

void QORZEQTargetSettings::WriteTo(QORBaseUnknown* target) const {
  const QORISpecAttrAccess_var access = target;
  if (!access) return;
  access->SetBoolean(access->GetAttributeKey("NomageAuto"), isNamedAutomatically);
  access->SetInteger(access->GetAttributeKey("TargetForm"), form);
  if (const auto label = QORZEQParameterOf(target, "FreeLabel")) label->SetText(freeLabel);
  if (const auto size = QORZEQParameterOf(target, "FirstDim")) size->SetReal(firstSize);
  if (const auto size = QORZEQParameterOf(target, "SecondDim")) size->SetReal(secondSize);
  QORZEQRedraw(target);
}
