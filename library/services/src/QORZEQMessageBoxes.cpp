/*
 * Looks up title and message in a catalogue and shows them in a box; the warnings and the
 * information differ only in style and drop the user's answer.
 */
#include "QORZEQMessageBoxes.h"

#include "component/Catalogues.h"
#include "dialog/Windows.h"

int QORZEQShowBox(const char* box, int style, const char* catalogue, const std::string& titleKey,
                  const std::string& messageKey) {
  // The box takes the message before the title, the reverse of this function's own parameters.
  return QORDlgNotify::Show(box, style, QORMsgCatalog::BuildMessage(catalogue, messageKey.c_str()),
                            QORMsgCatalog::BuildMessage(catalogue, titleKey.c_str()));
}

void QORZEQWarn(const char* box, const char* catalogue, const std::string& titleKey, const std::string& messageKey) {
  QORZEQShowBox(box, QORDlgNfyWarning, catalogue, titleKey, messageKey);
}

void QORZEQWarn(const char* box, const char* catalogue, const std::string& stem) {
  // The stem "Delete" leads to the keys "DeleteTitle" and "DeleteMessage".
  QORZEQWarn(box, catalogue, stem + "Title", stem + "Message");
}

void QORZEQInform(const char* box, const char* catalogue, const std::string& stem) {
  QORZEQShowBox(box, QORDlgNfyInformation, catalogue, stem + "Title", stem + "Message");
}
