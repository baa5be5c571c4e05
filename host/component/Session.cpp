#include "component/Session.h"

#include <vector>

namespace host {
namespace {

std::vector<void (*)()>& Releases() {
  static auto& releases = *new std::vector<void (*)()>;
  return releases;
}

}  // namespace

void AtSessionEnd(void (*release)()) { Releases().push_back(release); }

void ReleaseSessionState() {
  while (!Releases().empty()) {
    const auto release = Releases().back();
    Releases().pop_back();
    release();
  }
}

}  // namespace host
