#pragma once

#include <vector>

#include "component/Lists.h"

class QORSO;

// The piece of geometry that an annotation or a view stands on.
QOR_HANDLE(QORITTRS)
class QORITTRS : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORITTRS, QORBaseUnknown)
  // 1 when it is made of TTRS, 0 when of RGE.
  virtual int IsComposite() = 0;
  // A new list, deleted by the caller.
  virtual HRESULT GetComponents(QORListValQORBaseUnknown_var** components) = 0;
};

// An ordered list of TTRS, from 0. It also carries RGE where a caller asks for elements.
QOR_HANDLE(QORITTRSList)
class QORITTRSList : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORITTRSList, QORBaseUnknown)
  virtual HRESULT Count(unsigned* count) = 0;
  virtual HRESULT Item(unsigned index, QORITTRS** item) = 0;
  // At the count it appends.
  virtual HRESULT Insert(unsigned index, QORBaseUnknown* item) = 0;
  virtual HRESULT Remove(QORBaseUnknown* item) = 0;
  virtual HRESULT Empty() = 0;
  virtual const std::vector<QORBaseUnknown_var>& Items() const = 0;
};

QORITTRSList_var QORCreateQORITTRSList(std::vector<QORBaseUnknown_var> items = {});
// A copy for range loops; a null list has no items.
std::vector<QORBaseUnknown_var> ItemsOf(QORITTRSList* list);
// The main support; empty for a null or empty list.
QORITTRS_var FirstOf(QORITTRSList* list);

// Answered by a document's container.
QOR_HANDLE(QORITTRSFactory)
class QORITTRSFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORITTRSFactory, QORBaseUnknown)
  // The existing TTRS of the selected geometry, else a new one. Type 1 joins what lies on one surface and composes the
  // rest; type 0 puts all elements into one. With `wholeFeatures` a feature stands for the faces that it made.
  virtual HRESULT CreateFromSelection(const QORSO& selection, int type, bool wholeFeatures, QORITTRS** ttrs) = 0;
};

// The form in which a support is handed to the link service.
QOR_HANDLE(QORIZEQTTRSTarget)
class QORIZEQTTRSTarget : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQTTRSTarget, QORBaseUnknown, "B48C4045-B2BC-11D3-B835-0008C70FC9DF")
};
