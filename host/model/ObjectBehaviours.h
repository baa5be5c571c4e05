#pragma once

// What the library answers for objects of the model, so that the host's general commands can work on them.

#include "component/Handle.h"
#include "component/Strings.h"

// Puts another object into a role of this one, such as "ReferenceFrame".
QOR_HANDLE(QORIReplace)
class QORIReplace : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIReplace, QORBaseUnknown)
  // Success and 1: the candidate may take the role.
  virtual HRESULT IsValid(const QORUnicodeString* role, QORBaseUnknown_var candidate, int& valid) = 0;
  // A failure leaves the object as it was.
  virtual HRESULT Replace(const QORUnicodeString* role, QORBaseUnknown_var newObject) = 0;
};

// Answered by what can be selected without being a feature: a node of the tree.
QOR_HANDLE(QORIObjectToContainer)
class QORIObjectToContainer : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIObjectToContainer, QORBaseUnknown)
  // Empty when there is none.
  virtual QORBaseUnknown_var GetContainer() = 0;
};
