#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "component/Handle.h"
#include "component/Weak.h"

// Base of what controls send to their fathers and publishers to their subscribers. It stays its maker's.
QOR_HANDLE(QORNotification)
class QORNotification : public virtual QORBaseUnknown {
public:
  explicit QORNotification(int /*deletePolicy*/ = 0) {}
  const char* GetNotificationName() { return IsA(); }
};

// Base of whatever listens to events. Subscriptions end by themselves with the subscriber or the publisher.
class QOREventSubscriber : public virtual QORBaseUnknown {
public:
  using Callback = std::function<void(const char* event, QORBaseUnknown* publisher, QORNotification*, void* data, int)>;

  QOREventSubscriber() = default;
  QOREventSubscriber(const QOREventSubscriber&) = delete;
  ~QOREventSubscriber() override;

  // Answers an identifier above 0; 0 without a publisher.
  int AddCallback(QORBaseUnknown* publisher, const char* event, Callback callback, void* data = nullptr);
  template <class Self>
  int AddCallback(QORBaseUnknown* publisher, const char* event,
                  void (Self::*method)(const char*, QORBaseUnknown*, QORNotification*, void*, int),
                  void* data = nullptr) {
    return AddCallback(publisher, event, std::bind_front(method, dynamic_cast<Self*>(this)), data);
  }
  void RemoveCallback(QORBaseUnknown* publisher, int identifier);
  void RemoveAllCallbacks(QORBaseUnknown* publisher);

private:
  std::vector<int> subscriptions_;
};

// Tells the subscribers of the event, in the order of subscription. The short form's event is the class name.
void QORPublish(QORBaseUnknown& publisher, const char* event, QORNotification* notification);
void QORPublish(QORBaseUnknown& publisher, QORNotification& notification);

// The post office between commands that don't know each other.
class QORCallbackManager : public virtual QORBaseUnknown {
public:
  // Reaches those who subscribed to the notification's class here, or on the publisher given.
  void DispatchCallbacks(QORNotification* notification, QORBaseUnknown* publisher);
  // Ends a subscription, whatever its publisher.
  void RemoveCallback(int identifier);
};

// Something in the model has changed. A plain one says no more than that.
class QORModelEvent : public QORNotification {
public:
  explicit QORModelEvent(QORBaseUnknown* object) : changed_(object) {}
  QORBaseUnknown* GetObject() const { return changed_; }
  virtual int IsDeletion() const { return 0; }

private:
  QORBaseUnknown* changed_;
};

class QORCreate : public QORModelEvent {
public:
  using QORModelEvent::QORModelEvent;
};

class QORDelete : public QORModelEvent {
public:
  using QORModelEvent::QORModelEvent;
  int IsDeletion() const override { return 1; }
};

// Publisher of model events.
class QORNotificationDispatcher : public virtual QORBaseUnknown {
public:
  // The event to subscribe to.
  static constexpr const char* Connexion = "ModelEvent";
  const char* GetConnexion() const { return Connexion; }
};

QOR_HANDLE(QORIModelEvents)
class QORIModelEvents : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIModelEvents, QORBaseUnknown)
  virtual QORNotificationDispatcher* GetNotificationDispatcher() = 0;
};
