#include "model/DisplaysWait.h"

#include <unordered_map>
#include <utility>
#include <vector>

#include "component/Errors.h"
#include "component/Events.h"
#include "component/Session.h"
#include "model/Feature.h"

namespace host {
namespace {

struct Untold {
  QORHandle<Feature> publisher, changed;
  Change change;
};

struct Telling {
  int waits = 0;
  std::vector<Untold> untold;
};

void Publish(Feature& publisher, QORModelEvent&& event) {
  QORPublish(publisher, QORNotificationDispatcher::Connexion, &event);
}

void Tell(Feature& publisher, Feature& changed, Change change) {
  if (change == Change::Created) return Publish(publisher, QORCreate(&changed));
  if (change == Change::Deleted) return Publish(publisher, QORDelete(&changed));
  Publish(publisher, QORModelEvent(&changed));
}

// What has come and gone again is nothing to tell, and what has gone and come back has changed at most.
void TellOnceOfEach(const std::vector<Untold>& untold) {
  std::unordered_map<const Feature*, Change> firstOf;
  for (const Untold& each : untold) {
    Change& first = firstOf.try_emplace(each.changed, each.change).first->second;
    if (first == Change::Modified) first = each.change;
  }
  for (const auto& [publisher, changed, change] : untold) {
    const auto first = firstOf.extract(changed);
    if (!first || (changed->IsNull() && first.mapped() != Change::Deleted)) continue;
    const bool isBack = !changed->IsNull() && first.mapped() == Change::Deleted;
    QORXHContext::Run([&] { Tell(*publisher, *changed, isBack ? Change::Modified : first.mapped()); });
  }
}

}  // namespace

DisplaysWait::DisplaysWait() : begin_(InSession<Telling>().untold.size()) { ++InSession<Telling>().waits; }

DisplaysWait::~DisplaysWait() {
  Telling& telling = InSession<Telling>();
  if (--telling.waits == 0 && !telling.untold.empty()) TellOnceOfEach(std::exchange(telling.untold, {}));
}

void DisplaysWait::ForgetAll() {
  auto& untold = InSession<Telling>().untold;
  untold.erase(untold.begin() + begin_, untold.end());
}

void TellDisplays(Feature& publisher, Feature& changed, Change change) {
  Telling& telling = InSession<Telling>();
  if (telling.waits == 0) return Tell(publisher, changed, change);
  telling.untold.push_back({&publisher, &changed, change});
}

}  // namespace host
