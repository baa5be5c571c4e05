#pragma once

#include "component/Catalogues.h"

// A text of the reports that the schema commands share.
inline QORUnicodeString QORZEQSchemaText(const char* key, const QORUnicodeString& parameter = {}) {
  const QORUnicodeString parameters[] = {parameter, parameter};
  return QORMsgCatalog::BuildMessage("QORZEQCmdTolSchema", key, parameters, 2);
}
