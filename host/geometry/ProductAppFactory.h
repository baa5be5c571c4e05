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
  // Fails unless the part that the product shows publishes the element.
  virtual HRESULT GetPublication(QORILinkableObject* element, QORIProduct* product, QORBaseUnknown** publication) = 0;
};
