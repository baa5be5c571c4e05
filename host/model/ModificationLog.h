#pragma once

#include "component/Handle.h"
#include "component/Strings.h"

// Answered by documents: tells the data management what has changed.
QOR_HANDLE(QORIPDMLog)
class QORIPDMLog : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIPDMLog, QORBaseUnknown)
  static constexpr int Modified = 2;
  virtual HRESULT LogModification(QORBaseUnknown* root, int kind, const QORUnicodeString& text) = 0;
};
