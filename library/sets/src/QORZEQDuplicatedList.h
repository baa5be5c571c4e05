#pragma once

#include <iosfwd>
#include <unordered_map>
#include <vector>

#include "component/Handle.h"

// What one duplication has copied, in order: each original with the object that was made for it.
class QORZEQDuplicatedList {
public:
  struct Entry {
    QORBaseUnknown_var original, copy;
  };

  // An original may be entered several times.
  HRESULT Add(QORBaseUnknown* original, QORBaseUnknown* copy);
  const std::vector<Entry>& Entries() const { return entries_; }

  // The earliest copy that answers the interface; empty when there is none.
  template <class Interface = QORBaseUnknown>
  QORHandle<Interface> FindCopy(QORBaseUnknown* original) const {
    if (const auto found = copies_.find(original ? original->GetImpl() : nullptr); found != copies_.end())
      for (QORBaseUnknown* each : found->second)
        if (QORHandle<Interface> copy = each) return copy;
    return nullptr;
  }

  // Into the file "DUMP_DUPLICATED_LIST_OUTFILE" of the folder "VRK_HPZ_OUT". Without both, with a name that isn't
  // bare, or where nothing can be written, it does nothing.
  void Dump() const;
  void Dump(std::ostream& file) const;

private:
  std::vector<Entry> entries_;
  std::unordered_map<QORBaseUnknown*, std::vector<QORBaseUnknown*>> copies_;
};
