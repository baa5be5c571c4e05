/*
 * Lists the session's living watchers and passes news to them in the order of their construction.
 * None may come or go during such a call, which walks the list itself.
 */
#include "model/Watcher.h"

#include <vector>

#include "component/Session.h"

namespace host {
namespace {

struct Watchers : std::vector<Watcher*> {};

}  // namespace

Watcher::Watcher() { InSession<Watchers>().push_back(this); }

Watcher::~Watcher() { std::erase(InSession<Watchers>(), this); }

void Watcher::TellChanged(Feature& feature) {
  for (Watcher* each : InSession<Watchers>()) each->Changed(feature);
}

void Watcher::TellSettled() {
  for (Watcher* each : InSession<Watchers>()) each->Settled();
}

void Watcher::TellClosing() {
  for (Watcher* each : InSession<Watchers>()) each->Closing();
}

}  // namespace host
