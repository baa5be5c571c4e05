/*
 * Shows an information box that prefers the header's title to the command's own and falls back on
 * the key as text.
 */
#include "command/Decline.h"

#include "command/Engine.h"
#include "dialog/Windows.h"

void QORDecline(QORCommand& command, const char* key) {
  const std::optional<QORUnicodeString> ofHeader = command.Life()->title;
  QORDlgNotify::Show(key, QORDlgNfyInformation, command.FindResource(key).value_or(key),
                     ofHeader ? *ofHeader : command.FindResource("Title").value_or(""));
}
