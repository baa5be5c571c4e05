#pragma once

#include "geometry/Product.h"

// Answered by `QORNew<QORObject>("QORPrdAppFactory")`: what an application that keeps its data in a product needs.
QOR_HANDLE(QORIPrdAppFactory)
class QORIPrdAppFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIPrdAppFactory, QORBaseUnknown)
  // Found or made. Fails unless the product is an instance.
  virtual HRESULT CreateConnector(QORILinkableObject* geometry, QORIProduct* product, QORBaseUnknown** connector) = 0;
  // The container in which the elements of that product's application are built.
  virtual HRESULT GetApplicationObject(QORBaseUnknown* context, QORBaseUnknown** object) = 0;
};
