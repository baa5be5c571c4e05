/*
 * Reads whether parts update automatically, and updates on request what has changed.
 */
#include "workbench/PartUpdate.h"

#include "component/Settings.h"
#include "model/Feature.h"
#include "model/Settling.h"

int QORMMUpdateSettings::GetAutomaticUpdate() {
  int automatic = 1;
  if (const QORSettingRepository* settings = QORSettingRepository::GetRepository("QORPartUpdate"))
    settings->ReadSetting("AutomaticUpdate", &automatic);
  return automatic;
}

void QORPrtUpdateCom::Run() {
  // Has to stay in scope until UpdateChanged has returned.
  const host::FullUpdate full;
  host::Feature::UpdateChanged();
}
