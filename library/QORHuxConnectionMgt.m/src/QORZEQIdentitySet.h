#pragma once

#include <unordered_set>
#include <vector>

#include "component/Handle.h"

// Objects in the order of adding, each once, whatever interface it came by.
class QORZEQIdentitySet {
public:
  // False for null, and for an object that is there already.
  bool Add(QORBaseUnknown* object) {
    if (!object || !known_.insert(object->GetImpl()).second) return false;
    items_.emplace_back(object);
    return true;
  }
  void AddAll(const std::vector<QORBaseUnknown_var>& objects) {
    for (QORBaseUnknown* object : objects) Add(object);
  }

  auto begin() const { return items_.begin(); }
  auto end() const { return items_.end(); }

private:
  std::vector<QORBaseUnknown_var> items_;
  std::unordered_set<QORBaseUnknown*> known_;
};
