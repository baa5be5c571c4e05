#pragma once

class QORSettingRepository;

// Saves what was changed in it. The user is told when that fails; the session tries once more when it ends.
void QORSaveSettings(QORSettingRepository* settings);
