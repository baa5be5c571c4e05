#pragma once

#include <vector>

#include "component/Handle.h"

// An ordered list of annotations, views, captures or sets, from 0. One that is handed out is a copy.
QOR_HANDLE(QORIZEQList)
class QORIZEQList : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQList, QORBaseUnknown)
  virtual int GetCount() = 0;
  virtual HRESULT GetItem(int index, QORBaseUnknown** item) = 0;
  virtual HRESULT Append(QORBaseUnknown* item) = 0;
  // The first entry that is the same object.
  virtual HRESULT Remove(QORBaseUnknown* item) = 0;
  virtual const std::vector<QORBaseUnknown_var>& Items() const = 0;
};

using QORIZEQViewList = QORIZEQList;
using QORIXOVCaptureList = QORIZEQList;

QORIZEQList_var QORCreateQORIZEQList(std::vector<QORBaseUnknown_var> items = {});
// A copy for range loops; a null list has no items.
std::vector<QORBaseUnknown_var> ItemsOf(QORIZEQList* list);
