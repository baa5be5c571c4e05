#pragma once

#include <concepts>
#include <cstddef>
#include <utility>

#include "component/Unknown.h"

[[noreturn]] void QORRaiseNullHandle();

template <class T>
concept QORInterfaceType = std::same_as<typename T::Interface, T>;

// A counted pointer. Made from a pointer or handle of another type it asks for its own: by a query when that is an
// interface, by a down-cast when it is a class. It is empty when the object doesn't answer.
template <class T>
class QORHandle {
public:
  QORHandle() = default;
  QORHandle(std::nullptr_t) {}
  QORHandle(const QORHandle& other) { Share(other.pointer_); }
  QORHandle(QORHandle&& other) noexcept { Swap(other); }
  template <class U>
  QORHandle(const QORHandle<U>& other) : QORHandle(other.Get()) {}
  template <std::derived_from<QORBaseUnknown> U>
  QORHandle(U* other) {
    if (!other) return;
    if constexpr (std::convertible_to<U*, T*>) {
      Share(other);
    } else if constexpr (QORInterfaceType<T>) {
      static_cast<QORBaseUnknown*>(other)->QueryInterface(T::InterfaceId, Out());
    } else {
      T* cast = dynamic_cast<T*>(other);
      Share(cast ? cast : dynamic_cast<T*>(other->GetImpl()));
    }
  }
  ~QORHandle() {
    if (object_) object_->Release();
  }
  QORHandle& operator=(QORHandle other) noexcept {
    Swap(other);
    return *this;
  }

  // Takes over a reference that was handed out.
  template <class U>
  static QORHandle Take(U* counted) {
    QORHandle handle(counted);
    if (counted) counted->Release();
    return handle;
  }

  // Receives the reference that an operation hands out: `view->GetSet(set.Out())`.
  class Receiver {
  public:
    explicit Receiver(QORHandle& handle) : handle_(handle) {}
    Receiver(const Receiver&) = delete;
    ~Receiver() {
      if (untyped_) handle_.pointer_ = static_cast<T*>(untyped_);
      if (handle_.pointer_) handle_.object_ = handle_.pointer_->GetImpl();
    }
    operator T**() { return &handle_.pointer_; }
    operator T*&() { return handle_.pointer_; }
    // Through void** the handle is filled at the end of the statement only.
    operator void**() { return &untyped_; }

  private:
    QORHandle& handle_;
    void* untyped_ = nullptr;
  };
  Receiver Out() {
    *this = nullptr;
    return Receiver(*this);
  }

  // Hands the reference on to a caller who will release it.
  [[nodiscard]] T* Detach() {
    object_ = nullptr;
    return std::exchange(pointer_, nullptr);
  }

  T* Get() const { return pointer_; }
  operator T*() const { return pointer_; }
  T& operator*() const { return *operator->(); }
  T* operator->() const {
    if (!pointer_) QORRaiseNullHandle();
    return pointer_;
  }

  template <class U>
  bool operator==(U* other) const {
    return pointer_ ? pointer_->IsEqual(other) : !other;
  }
  template <class U>
  bool operator==(const QORHandle<U>& other) const {
    return *this == other.Get();
  }
  bool operator==(std::nullptr_t) const { return !pointer_; }

private:
  void Share(T* pointer) {
    if (!pointer) return;
    pointer_ = pointer;
    object_ = pointer->GetImpl();
    object_->AddRef();
  }
  void Swap(QORHandle& other) {
    std::swap(pointer_, other.pointer_);
    std::swap(object_, other.object_);
  }

  T* pointer_ = nullptr;
  // The count is given back here: the extension behind `pointer_` may have gone with its document.
  QORBaseUnknown* object_ = nullptr;
};

// Declares a type and its `_var` handle.
#define QOR_HANDLE(Name) \
  class Name;            \
  using Name##_var = QORHandle<Name>;

QOR_HANDLE(QORBaseUnknown)

template <class T, class... Arguments>
QORHandle<T> QORNew(Arguments&&... arguments) {
  return QORHandle<T>::Take(new T(std::forward<Arguments>(arguments)...));
}

// Hands an object out with one reference, as the type of the out-argument. Null and E_FAIL when it doesn't answer.
template <class T, class Source>
HRESULT Give(T** out, const Source& source) {
  if (!out) return E_FAIL;
  *out = QORHandle<T>(source).Detach();
  return OkIf(*out);
}

// What a getter hands out, or nothing when the object is missing, doesn't answer the getter's interface, or fails:
// `Ask(annotation, &QORIZEQDrawable::GetView)`.
template <class Object, class Interface, class T>
QORHandle<T> Ask(const Object& object, HRESULT (Interface::*getter)(T**)) {
  const QORHandle<Interface> asked = object;
  QORHandle<T> answer;
  if (asked && FAILED((asked.Get()->*getter)(answer.Out()))) return nullptr;
  return answer;
}

template <QORInterfaceType Interface>
bool Is(QORBaseUnknown* object) {
  return object && object->Offers(Interface::InterfaceId);
}
