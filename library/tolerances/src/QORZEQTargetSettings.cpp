/*
 * Carries the settings of a datum target between its attributes and a plain struct: Of reads them
 * and WriteTo writes them back. Both spell out the same attribute names, so a name changed in one
 * must be changed in the other.
 */
#include "QORZEQTargetSettings.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "parameters/Parameter.h"

QORZEQTargetSettings QORZEQTargetSettings::Of(QORBaseUnknown* target) {
  QORZEQTargetSettings settings;
  const QORZEQAttributes attributes(target);
  settings.isNamedAutomatically = attributes.GetBoolean("NomageAuto");
  settings.form = static_cast<QORZEQTargetForm>(attributes.GetInteger("TargetForm"));
  // A target without this parameter keeps the default of the struct: an empty label here, 0 for
  // the sizes below.
  if (const QORIVbeParm_var label = attributes.GetObject("FreeLabel")) label->GetText(settings.freeLabel);
  if (const QORIVbeParm_var size = attributes.GetObject("FirstDim")) size->GetReal(&settings.firstSize);
  if (const QORIVbeParm_var size = attributes.GetObject("SecondDim")) size->GetReal(&settings.secondSize);
  return settings;
}

void QORZEQTargetSettings::WriteTo(QORBaseUnknown* target) const {
  const QORZEQAttributes attributes(target);
  attributes.SetBoolean("NomageAuto", isNamedAutomatically);
  attributes.SetInteger("TargetForm", form);
  if (const QORIVbeParm_var label = attributes.GetObject("FreeLabel")) label->SetText(freeLabel);
  if (const QORIVbeParm_var size = attributes.GetObject("FirstDim")) size->SetReal(firstSize);
  if (const QORIVbeParm_var size = attributes.GetObject("SecondDim")) size->SetReal(secondSize);
  // Comes last so that the redrawn target has all the new values.
  QORZEQRedraw(target);
}
