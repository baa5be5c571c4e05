#pragma once

#include "component/Lists.h"

// Which objects may fill a role of the feature that answers it.
QOR_HANDLE(QORIAttrBehavior)
class QORIAttrBehavior : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIAttrBehavior, QORBaseUnknown)
  // An object fits when it answers all interfaces of one alternative.
  using Alternatives = std::vector<std::vector<const IID*>>;

  // Fails, and leaves the list alone, for a role that the feature doesn't have.
  virtual HRESULT GetAllowedTypes(const QORUnicodeString* role, Alternatives& types) = 0;
};
