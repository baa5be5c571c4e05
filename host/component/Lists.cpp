/*
 * Serves the object and text lists to callers who count from 0, and copies an object list into
 * handles for loops.
 */
#include "component/Lists.h"

#include "component/Registration.h"

HRESULT QORIUnknownListImpl::Count(unsigned* count) { return GiveValue(count, items_.size()); }

HRESULT QORIUnknownListImpl::Item(unsigned index, IUnknown** object) {
  return Give(object, index < items_.size() ? items_[index].Get() : nullptr);
}

HRESULT QORIUnknownListImpl::Add(unsigned index, IUnknown* object) {
  // An index equal to the size appends: with 2 items, 2 passes and 3 fails.
  if (index > items_.size()) return E_FAIL;
  items_.emplace(items_.begin() + index, object);
  return S_OK;
}

HRESULT QORIUnknownListImpl::Remove(unsigned index) {
  if (index >= items_.size()) return E_FAIL;
  items_.erase(items_.begin() + index);
  return S_OK;
}

std::vector<QORBaseUnknown_var> ItemsOf(QORIUnknownList* list) {
  unsigned count = 0;
  if (list) list->Count(&count);
  std::vector<QORBaseUnknown_var> items(count);
  // A null list leaves count at 0, so it is never called here.
  for (unsigned index = 0; index < count; ++index) list->Item(index, items[index].Out());
  return items;
}

HRESULT QORIStringListImpl::GetCount(int* count) { return GiveValue(count, texts_.Size()); }

HRESULT QORIStringListImpl::GetItem(int index, wchar_t** text) {
  // The list inside counts from 1, so index 0 reads position 1.
  return index >= 0 && index < texts_.Size() ? GiveText(text, texts_[index + 1]) : E_FAIL;
}

QOR_CLASS(QORIUnknownListImpl, QORBaseUnknown, QORIUnknownList)
QOR_CLASS(QORIStringListImpl, QORBaseUnknown, QORIStringList)
