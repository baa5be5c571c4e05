#pragma once

#include "annotation/Set.h"
#include "geometry/Product.h"
#include "services/Services.h"

// Where the user works.
QOR_HANDLE(QORIXOVSetAccess)
class QORIXOVSetAccess : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVSetAccess, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Workbench, 23};
  enum Mode { FindOrMake = 0, FindOnly = 1 };

  // The product whose context is in work; a part document has a root product too.
  virtual HRESULT GetCurrentProduct(QORIProduct** product) = 0;
  // `created` may be null.
  virtual HRESULT GetSetOfProduct(QORBaseUnknown* product, int mode, QORIXOVSet** set, int* created) = 0;
};
