#pragma once

#include "component/Catalogues.h"
#include "model/CutAndPaste.h"

// The answer of everything that is never copied: no, and why.
class QORZEQCopyRefusal : public QORICCPable {
public:
  HRESULT IsCopyable(int& allowed, QORUnicodeString& message) override {
    allowed = 0;
    message = QORMsgCatalog::BuildMessage("QORZEQCommand", key_);
    return S_OK;
  }

protected:
  explicit QORZEQCopyRefusal(const char* messageKey) : key_(messageKey) {}

private:
  const char* key_;
};
