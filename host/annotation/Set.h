#pragma once

#include "annotation/Annotation.h"

QOR_HANDLE(QORIProduct)

// An annotation set.
QOR_HANDLE(QORIXOVSet)
class QORIXOVSet : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVSet, QORBaseUnknown)
  // Fails when there is none.
  virtual HRESULT GetActiveView(QORIZEQView** view) = 0;
  virtual HRESULT GetProduct(QORIProduct** product) = 0;
};

// Answered by sets. Each operation makes one annotation, last in the set, without supports or drawing.
QOR_HANDLE(QORIZEQFactory)
class QORIZEQFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQFactory, QORBaseUnknown, "F4A2D391-3DDC-11D3-A929-006094B99C4B")
  virtual HRESULT CreateText(QORIZEQ** annotation) = 0;
};
