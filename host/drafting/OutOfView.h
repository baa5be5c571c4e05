#pragma once

#include <utility>
#include <vector>

#include "model/DisplaysWait.h"
#include "model/Feature.h"

namespace host {

// While it lives, these drawings are in no view, and so in nobody's way, except for those that were called back.
class OutOfView {
public:
  explicit OutOfView(const Features& drawings);
  OutOfView(const OutOfView&) = delete;
  ~OutOfView();

  void CallBack(const Features& drawings);

private:
  const DisplaysWait displaysWait_;
  std::vector<std::pair<Feature*, Feature*>> absent_;  // with their views
};

}  // namespace host
