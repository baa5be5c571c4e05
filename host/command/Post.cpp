/*
 * Carries each notification to its subscribers in one of two ways: Send calls callbacks at once,
 * and puts waiting agents into a queue that OfferNextToAgents works off one entry at a time.
 * SendLater only stores a notification, which SendNextPosted later passes to Send. In both cases
 * Receivers settles who hears it, by climbing from the addressee through its fathers.
 */
#include "command/Post.h"

#include <algorithm>

#include "command/Agents.h"
#include "command/Engine.h"
#include "component/Session.h"

namespace host {
namespace {

// The start counts too. A null level is never found, so the answer is then false.
bool IsAtOrAbove(QORCommand* level, QORCommand* start) {
  while (start && start != level) start = start->GetFather();
  return start;
}

}  // namespace

Post& ThePost() { return InSession<Post>(); }

// A named sender that has died reads as null here, just like one that was never given. The flag
// anySender tells the two apart.
bool Post::Subscription::IsDead() const { return removed || !holder || holder->IsGone() || (!anySender && !sender); }

bool Post::Subscription::Matches(QORCommand* from, QORNotification* notification) const {
  return (anySender || sender == from) && !IsDead() && kind.Matches(notification);
}

// An agent that waits counts at its command's level, a callback at its holder's own. The holder
// must be alive, which Receivers ensures by asking only subscriptions that have matched.
QORCommand* Post::Subscription::Level() const { return callback ? holder.Get() : holder->GetFather(); }

int Post::Subscribe(QORCommand& holder, QORCommand* sender, QORNotificationKind kind,
                    QORCommand::NotificationCallback callback, void* data) {
  std::erase_if(subscriptions_, [](const auto& each) { return each->IsDead(); });
  subscriptions_.push_back(std::make_shared<Subscription>(
      Subscription{&holder, sender, !sender, std::move(kind), std::move(callback), data}));
  return ++lastIdentifier_;
}

void Post::Await(QORDialogAgent& agent, QORCommand* sender, QORNotificationKind kind) {
  Subscribe(agent, sender, std::move(kind), nullptr, nullptr);
}

bool Post::IsListenedTo(QORCommand& sender, QORNotification& notification) const {
  return !Receivers(&sender, &sender, &notification).empty();
}

// The subscribers of the nearest level that listens, then those who stand outside the sender's line.
Post::Subscriptions Post::Receivers(QORCommand* sender, QORCommand* to, QORNotification* notification) const {
  Subscriptions matching, receivers;
  std::ranges::copy_if(subscriptions_, std::back_inserter(matching),
                       [&](const auto& each) { return each->Matches(sender, notification); });
  // The climb stops at the first level with a subscriber. If both a command and its father
  // subscribe to an agent's notification, only the command hears it.
  for (QORCommand* level = to; level && receivers.empty(); level = level->GetFather())
    std::ranges::copy_if(matching, std::back_inserter(receivers),
                         [&](const auto& each) { return each->Level() == level; });
  // The levels searched above lie at or above the addressee, so no subscriber is gathered twice,
  // and those above the nearest level stay left out.
  std::ranges::copy_if(matching, std::back_inserter(receivers), [&](const auto& each) {
    return !IsAtOrAbove(each->Level(), to) && !IsAtOrAbove(each->Level(), sender);
  });
  return receivers;
}

void Post::Send(QORCommand* sender, QORCommand* to, QORNotification* notification) {
  if (!notification || (sender && sender->IsGone())) return;
  // The list is fixed before a callback runs, so a subscription made by a callback doesn't hear
  // this notification. Each entry is still tested again below, for an earlier callback may have
  // ended its holder.
  const Subscriptions receivers = Receivers(sender, to, notification);
  ForAgents waiting{{}, notification};
  for (const auto& each : receivers)
    if (each->callback && !each->IsDead()) each->callback(sender, notification, each->data);
  for (const auto& each : receivers)
    if (!each->callback && !each->IsDead())
      waiting.agents.emplace_back(dynamic_cast<QORDialogAgent*>(each->holder.Get()));
  if (!waiting.agents.empty()) queue_.push_back(std::move(waiting));
}

void Post::SendLater(QORCommand* sender, QORCommand* to, QORNotification_var notification) {
  posted_.push_back({sender, to, std::move(notification)});
}

bool Post::OfferNextToAgents() {
  if (queue_.empty()) return false;
  // The entry leaves the queue before an agent is valued, so a nested call would take the next
  // entry and not this one again.
  const ForAgents offered = std::move(queue_.front());
  queue_.pop_front();
  // An agent that no longer listens misses the notification. The entry is used up all the same.
  for (QORDialogAgent* agent : TheEngine().ListeningAgents(true))
    if (std::ranges::count(offered.agents, agent, &QORWeak<QORDialogAgent>::Get))
      agent->ValueAnew(offered.notification);
  return true;
}

bool Post::SendNextPosted() {
  lastPosted_ = nullptr;
  if (posted_.empty()) return false;
  const Posted posted = std::move(posted_.front());
  posted_.pop_front();
  // The queue for agents holds notifications weakly, so this reference keeps the notification
  // alive after the return. The next call releases it.
  lastPosted_ = posted.notification;
  TheEngine().Call([&] { Send(posted.sender, posted.to, posted.notification); });
  return true;
}

}  // namespace host
