/*
 * Keeps values in a vector under positions from 1, and offers objects and texts to interface
 * callers, who count from 0. In QORList, searches and removals by value compare through Same,
 * while access by position goes through Index, which raises on a bad one. The interface lists
 * answer a bad index with E_FAIL instead.
 */
#pragma once

#include <algorithm>
#include <initializer_list>
#include <vector>

#include "component/Handle.h"
#include "component/Strings.h"

[[noreturn]] void QORRaiseOutOfRange(int position, int size);

// A list that counts from 1. Searches answer 0 when they find nothing; objects are compared by identity.
template <class T>
class QORList {
public:
  // Only reserves room: Size() stays 0, and a negative capacity counts as none.
  explicit QORList(int capacity = 0) { items_.reserve(std::max(capacity, 0)); }
  QORList(std::initializer_list<T> items) : items_(items) {}
  template <class Iterator>
  QORList(Iterator first, Iterator last) : items_(first, last) {}

  int Size() const { return static_cast<int>(items_.size()); }
  T& operator[](int position) { return items_[Index(position)]; }
  const T& operator[](int position) const { return items_[Index(position)]; }
  // Both ends are const, so a range loop can read the items but not replace them.
  auto begin() const { return items_.begin(); }
  auto end() const { return items_.end(); }

  void Append(T item) { items_.push_back(std::move(item)); }
  int Locate(const T& item, int from = 1) const {
    // A start below 1 means 1, and one past the end finds nothing. To go on after a hit, pass its
    // position plus 1.
    for (int position = std::max(from, 1); position <= Size(); ++position)
      if (Same((*this)[position], item)) return position;
    return 0;
  }

  void RemovePosition(int position) { items_.erase(items_.begin() + Index(position)); }
  // The item comes by value because it may be an element of this very list, which the erasing
  // would move or overwrite.
  void RemoveValue(T item) {
    std::erase_if(items_, [&](const T& each) { return Same(each, item); });
  }
  void RemoveAll() { items_.clear(); }
  void RemoveDuplicates() {
    // Goes backwards so that a removal doesn't shift positions still to be checked, and the first
    // of equal items stays. In a, b, a position 3 is found at 1 and goes; b is found at its own
    // position 2 and stays.
    for (int position = Size(); position > 1; --position)
      if (Locate((*this)[position]) < position) RemovePosition(position);
  }

private:
  static bool Same(const T& a, const T& b) {
    // Raw object pointers that differ are still put to QORComCmp. Handles take the other branch,
    // where their own == asks IsEqual.
    if constexpr (std::is_pointer_v<T> && std::convertible_to<T, const QORBaseUnknown*>)
      return a == b || QORComCmp(a, b);
    else
      return a == b;
  }
  std::size_t Index(int position) const {
    // Must come before the subtraction, which would turn position 0 into a huge index. An empty
    // list refuses every position.
    if (position < 1 || position > Size()) QORRaiseOutOfRange(position, Size());
    return position - 1;
  }

  std::vector<T> items_;
};

using QORListValQORBaseUnknown_var = QORList<QORBaseUnknown_var>;
using QORListValQORUnicodeString = QORList<QORUnicodeString>;
using QORListOfQORString = QORList<QORString>;
using QORListValQORString = QORListOfQORString;
using QORListPtrQORBaseUnknown = QORList<QORBaseUnknown*>;
using QORRawCollint = QORList<int>;

inline int QORBaseUnknown_Locate(const QORListValQORBaseUnknown_var& list, QORBaseUnknown* object, int from = 1) {
  // The pointer becomes a temporary handle for the search, so a null object can match an empty
  // entry.
  return list.Locate(object, from);
}

// Objects behind an interface, from 0.
QOR_HANDLE(QORIUnknownList)
class QORIUnknownList : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIUnknownList, QORBaseUnknown)
  virtual HRESULT Count(unsigned* count) = 0;
  virtual HRESULT Item(unsigned index, IUnknown** object) = 0;
  // Inserts before that place.
  virtual HRESULT Add(unsigned index, IUnknown* object) = 0;
  virtual HRESULT Remove(unsigned index) = 0;
};

class QORIUnknownListImpl : public QORIUnknownList {
public:
  explicit QORIUnknownListImpl(std::vector<QORBaseUnknown_var> items = {}) : items_(std::move(items)) {}
  HRESULT Count(unsigned* count) override;
  // Success gives the caller a reference of its own, to be released by the caller.
  HRESULT Item(unsigned index, IUnknown** object) override;
  HRESULT Add(unsigned index, IUnknown* object) override;
  HRESULT Remove(unsigned index) override;

private:
  // As handles, these keep each object counted until it is removed or the list goes.
  std::vector<QORBaseUnknown_var> items_;
};

// For range loops; a null list has no items.
std::vector<QORBaseUnknown_var> ItemsOf(QORIUnknownList* list);

// Texts behind an interface, from 0.
QOR_HANDLE(QORIStringList)
class QORIStringList : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIStringList, QORBaseUnknown, "188534EA-466E-11D3-B802-0008C70FC870")
  virtual HRESULT GetCount(int* count) = 0;
  virtual HRESULT GetItem(int index, wchar_t** text) = 0;
};

class QORIStringListImpl : public QORIStringList {
public:
  explicit QORIStringListImpl(QORListValQORUnicodeString texts) : texts_(std::move(texts)) {}
  HRESULT GetCount(int* count) override;
  HRESULT GetItem(int index, wchar_t** text) override;

private:
  QORListValQORUnicodeString texts_;
};
