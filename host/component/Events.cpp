/*
 * Joins callbacks to the named events of publishers. A subscription lies in its publisher's Watch,
 * its number in the subscriber, and a process-wide table leads from the number to the Watch, so
 * the number alone is enough to end it. QORPublish runs over a copy of the subscriptions and
 * checks flags before each call, so callbacks may add or end subscriptions, or end the publisher,
 * while it runs.
 */
#include "component/Events.h"

#include <unordered_map>

#include "component/Registration.h"

namespace host {

struct EventSubscription {
  std::string event;
  QOREventSubscriber::Callback callback;
  void* data;
  int identifier;
  bool ended = false;
};

}  // namespace host

using host::Watch;

namespace {

// Never deleted, so subscribers destroyed at the end of the process can still sign off. The shared
// pointer keeps a Watch in being until its subscriptions are ended.
std::unordered_map<int, std::shared_ptr<Watch>>& PublisherOfSubscription() {
  static auto& publishers = *new std::unordered_map<int, std::shared_ptr<Watch>>;
  return publishers;
}

void EndSubscription(int identifier) {
  // Taking the number out of the table makes a second ending do nothing.
  const auto publisher = PublisherOfSubscription().extract(identifier);
  if (!publisher) return;
  // The test also sets the flag: a publication under way still holds the subscription in its copy
  // and skips it by `ended`.
  std::erase_if(publisher.mapped()->subscriptions,
                [&](const auto& subscription) { return subscription->ended = subscription->identifier == identifier; });
}

}  // namespace

QOREventSubscriber::~QOREventSubscriber() {
  for (int identifier : subscriptions_) EndSubscription(identifier);
}

int QOREventSubscriber::AddCallback(QORBaseUnknown* publisher, const char* event, Callback callback, void* data) {
  static int lastIdentifier = 0;
  // 0 stands for no subscription; real numbers start at 1 and aren't given out again.
  if (!publisher || !event) return 0;
  const int identifier = ++lastIdentifier;
  const std::shared_ptr<Watch> watch = Watch::Of(*publisher->GetImpl());
  watch->subscriptions.push_back(
      std::make_shared<host::EventSubscription>(host::EventSubscription{event, std::move(callback), data, identifier}));
  PublisherOfSubscription()[identifier] = watch;
  subscriptions_.push_back(identifier);
  return identifier;
}

void QOREventSubscriber::RemoveCallback(QORBaseUnknown*, int identifier) {
  EndSubscription(identifier);
  std::erase(subscriptions_, identifier);
}

void QOREventSubscriber::RemoveAllCallbacks(QORBaseUnknown* publisher) {
  const std::shared_ptr<Watch> watch = publisher ? Watch::Existing(*publisher->GetImpl()) : nullptr;
  if (!watch) return;
  // A copy is walked because EndSubscription erases from the original. Only numbers found in this
  // subscriber's own list are ended, so other subscribers of the publisher stay.
  for (const auto& subscription : std::vector(watch->subscriptions))
    if (std::erase(subscriptions_, subscription->identifier)) EndSubscription(subscription->identifier);
}

void QORPublish(QORBaseUnknown& publisher, const char* event, QORNotification* notification) {
  const std::shared_ptr<Watch> watch = Watch::Existing(*publisher.GetImpl());
  if (!watch) return;
  // Subscriptions added by a callback aren't in the copy and first hear the next event. `alive` is
  // read anew each time, since the callback before may have ended the publisher.
  for (const auto& subscription : std::vector(watch->subscriptions))
    if (watch->alive && !subscription->ended && subscription->event == event)
      subscription->callback(event, &publisher, notification, subscription->data, subscription->identifier);
}

void QORPublish(QORBaseUnknown& publisher, QORNotification& notification) {
  QORPublish(publisher, notification.GetNotificationName(), &notification);
}

void QORCallbackManager::DispatchCallbacks(QORNotification* notification, QORBaseUnknown* publisher) {
  if (!notification) return;
  QORPublish(*this, *notification);
  // When the manager is itself the publisher, the comparison keeps its subscribers from being
  // called twice.
  if (publisher && !IsEqual(publisher)) QORPublish(*publisher, *notification);
}

// The subscriber's list still holds the number; when its destructor ends it again, the table no
// longer knows it.
void QORCallbackManager::RemoveCallback(int identifier) { EndSubscription(identifier); }

QOR_CLASS(QORNotification, QORBaseUnknown)
QOR_CLASS(QOREventSubscriber, QORBaseUnknown)
QOR_CLASS(QORModelEvent, QORNotification)
QOR_CLASS(QORCreate, QORModelEvent)
QOR_CLASS(QORDelete, QORModelEvent)
