#pragma once

// Hyperlinks are stored and shown; nothing here opens one.

#include "component/Lists.h"

// Marks what a hyperlink dialog can edit.
QOR_HANDLE(QORIURLLinkable)
class QORIURLLinkable : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIURLLinkable, QORBaseUnknown)
};

// The hyperlinks of such an object, and the name under which they are shown.
QOR_HANDLE(QORIKLDURLLink)
class QORIKLDURLLink : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIKLDURLLink, QORBaseUnknown)
  virtual HRESULT SetAlias(const QORUnicodeString& alias) = 0;
  virtual HRESULT GetAlias(QORUnicodeString* alias) = 0;
  virtual HRESULT SetAddresses(const std::vector<QORUnicodeString>& addresses) = 0;
  virtual HRESULT GetAddresses(std::vector<QORUnicodeString>* addresses) = 0;
};
