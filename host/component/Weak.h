#pragma once

#include <memory>
#include <vector>

#include "component/Unknown.h"

namespace host {

struct EventSubscription;

// What others keep of an object without counting it: whether it lives, and who listens to its events.
class Watch {
public:
  static std::shared_ptr<Watch> Of(QORBaseUnknown& object);
  // Null when nobody has ever watched the object.
  static std::shared_ptr<Watch> Existing(QORBaseUnknown& object);
  static void End(QORBaseUnknown& object);

  bool alive = true;
  std::vector<std::shared_ptr<EventSubscription>> subscriptions;
};

}  // namespace host

// A pointer that counts nothing and is null once its object has been destroyed.
template <class T>
class QORWeak {
public:
  QORWeak() = default;
  QORWeak(T* pointer) : pointer_(pointer), watch_(pointer ? host::Watch::Of(*pointer) : nullptr) {}

  T* Get() const { return watch_ && watch_->alive ? pointer_ : nullptr; }
  operator T*() const { return Get(); }
  T* operator->() const { return Get(); }

private:
  T* pointer_ = nullptr;
  std::shared_ptr<host::Watch> watch_;
};
using QORBaseUnknown_WR = QORWeak<QORBaseUnknown>;
