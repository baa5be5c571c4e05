/*
 * Saves a repository of settings and shows an error box with the settings folder when that fails.
 */
#include "dialog/SavedSettings.h"

#include "component/Catalogues.h"
#include "component/Settings.h"
#include "dialog/Windows.h"

void QORSaveSettings(QORSettingRepository* settings) {
  // Only a negative result is a failure; a null repository is passed over silently.
  if (!settings || settings->SaveRepository() >= 0) return;
  const QORUnicodeString folder = QORGetEnv("QOR_SETTINGS_FOLDER");
  QORDlgNotify::Show("SettingsNotSaved", QORDlgNfyError,
                     QORMsgCatalog::BuildMessage("QORSettings", "NotSaved.Message", &folder, 1),
                     QORMsgCatalog::BuildMessage("QORSettings", "NotSaved.Title"));
}
