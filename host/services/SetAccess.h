#pragma once

#include "annotation/Set.h"
#include "component/Services.h"
#include "geometry/Product.h"
#include "model/Path.h"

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
  // The set of the current product, which is made when there is none.
  virtual HRESULT GetCurrentSet(QORIXOVSet** set) = 0;
  // Gives a set without a name its default one, and shows it.
  virtual HRESULT CompleteSet(QORIXOVSet* set) = 0;
  // The product that is to hold the annotations of a picked element: the one in work when the element lies below it,
  // else the nearest one above both. Its path is empty when it is the one in work.
  virtual HRESULT GetElementContext(const QORPathElement& element, QORIProduct** product, QORPathElement** path) = 0;
  // Whether it rests on geometry, found or lost, and so can be reconnected.
  virtual bool AcceptsAnnotation(QORBaseUnknown* candidate) = 0;
};

// The set of the product in work; empty when that has none.
QORIXOVSet_var QORSetInWork();
// The picked element as that set holds on to it: a part in work may be picked in any of its instances. Null for what
// the set can't reach, such as another part.
QORPathElement_var QORPathInWork(const QORPathElement& picked);
// What the user is told of a picked element that the set can't reach; nothing when it can.
std::optional<QORUnicodeString> QORWhyNotInWork(const QORPathElement& picked);

// In what kind of document an object lies.
QOR_HANDLE(QORIXOVContextServices)
class QORIXOVContextServices : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVContextServices, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Workbench, 46};
  enum Kind {
    InPart = 1,
    InPartOfProduct = 2,
    InProcess = 3,
    InSetOfProduct = 5,
    InSetOfProcess = 6,
    Unsettled = 10,  // the product in work decides
  };

  virtual HRESULT GetContextKind(QORBaseUnknown* object, int* kind) = 0;
};
