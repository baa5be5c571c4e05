#pragma once

#include "geometry/Product.h"

QOR_HANDLE(QORIPrdPublication)
class QORIPrdPublication : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIPrdPublication, QORBaseUnknown)
};

// Answered by `QORNew<QORObject>("QORPrdAppFactory")`: what an application that keeps its data in a product needs.
QOR_HANDLE(QORIPrdAppFactory)
class QORIPrdAppFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIPrdAppFactory, QORBaseUnknown)
  // Found or made. Fails unless the product is an instance.
  virtual HRESULT CreateConnector(QORILinkableObject* geometry, QORIProduct* product, QORBaseUnknown** connector) = 0;
  // The container in which the elements of that product's application are built.
  virtual HRESULT GetApplicationObject(QORBaseUnknown* context, QORBaseUnknown** object) = 0;
  // Fails unless the part that the product shows publishes the element.
  virtual HRESULT GetPublication(QORILinkableObject* element, QORIProduct* product, QORBaseUnknown** publication) = 0;
};
