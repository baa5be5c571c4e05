#pragma once

#include <deque>
#include <vector>

#include "command/Command.h"

class QORDialogAgent;

namespace host {

// Carries notifications from controls, agents and commands up to their fathers.
class Post {
public:
  int Subscribe(QORCommand& holder, QORCommand* sender, QORNotificationKind kind,
                QORCommand::NotificationCallback callback, void* data);
  // The agent gets it through the queue, at the level of its command.
  void Await(QORDialogAgent& agent, QORCommand* sender, QORNotificationKind kind);
  bool IsListenedTo(QORCommand& sender, QORNotification& notification) const;

  void Send(QORCommand* sender, QORCommand* to, QORNotification* notification);
  void SendLater(QORCommand* sender, QORCommand* to, QORNotification_var notification);

  // For the engine, when it is quiet. Each does one thing, and says whether there was one to do.
  bool OfferNextToAgents();
  bool SendNextPosted();

private:
  struct Subscription {
    bool IsDead() const;
    bool Matches(QORCommand* from, QORNotification* notification) const;
    QORCommand* Level() const;

    QORWeak<QORCommand> holder;
    QORWeak<QORCommand> sender;
    bool anySender;
    QORNotificationKind kind;
    QORCommand::NotificationCallback callback;  // none: the holder is an agent that waits
    void* data;
    bool removed = false;
  };
  using Subscriptions = std::vector<std::shared_ptr<Subscription>>;
  struct ForAgents {
    std::vector<QORWeak<QORDialogAgent>> agents;
    QORWeak<QORNotification> notification;
  };
  struct Posted {
    QORWeak<QORCommand> sender;
    QORWeak<QORCommand> to;
    QORNotification_var notification;
  };

  Subscriptions Receivers(QORCommand* sender, QORCommand* to, QORNotification* notification) const;

  Subscriptions subscriptions_;
  std::deque<ForAgents> queue_;
  std::deque<Posted> posted_;
  QORNotification_var lastPosted_;  // stays readable in the action that it fires
  int lastIdentifier_ = 0;
};

Post& ThePost();

}  // namespace host
