/*
 * Keeps one shared Watch for each watched object in a process-wide map keyed by address; End marks
 * it dead and takes it out.
 */
#include "component/Weak.h"

#include <unordered_map>

namespace host {
namespace {

auto& Watches() {
  static auto& watches = *new std::unordered_map<const QORBaseUnknown*, std::shared_ptr<Watch>>;
  return watches;
}

}  // namespace

std::shared_ptr<Watch> Watch::Of(QORBaseUnknown& object) {
  std::shared_ptr<Watch>& watch = Watches()[&object];
  if (!watch) watch = std::make_shared<Watch>();
  object.watched_ = true;
  return watch;
}

std::shared_ptr<Watch> Watch::Existing(QORBaseUnknown& object) { return object.watched_ ? Of(object) : nullptr; }

// The object must have been watched: without an entry there is no node to read.
void Watch::End(QORBaseUnknown& object) {
  const auto node = Watches().extract(&object);
  object.watched_ = false;
  node.mapped()->alive = false;
  node.mapped()->subscriptions.clear();
}

}  // namespace host
