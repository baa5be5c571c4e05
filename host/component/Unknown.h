#pragma once

#include <typeinfo>

#include "component/IID.h"
#include "component/Result.h"

class QORMetaClass;
namespace host {
class TypeEntry;
class Extensions;
class Watch;
}  // namespace host

// First line in the body of an interface: its name, its base interface and, where one is fixed, its identifier.
#define QOR_INTERFACE(Name, Base, ...)                \
public:                                               \
  using Interface = Name;                             \
  using BaseInterface = Base;                         \
  static constexpr const char* InterfaceName = #Name; \
  static constexpr IID InterfaceId = IID::OfInterface(#Name __VA_OPT__(, ) __VA_ARGS__);

// Root of all objects and interfaces; always derived from virtually. An object and its extensions are one component,
// with one identity and one count.
class QORBaseUnknown {
  QOR_INTERFACE(QORBaseUnknown, QORBaseUnknown, "00000000-0000-0000-C000-000000000046")

  QORBaseUnknown();
  QORBaseUnknown(const QORBaseUnknown&) : QORBaseUnknown() {}
  QORBaseUnknown& operator=(const QORBaseUnknown&) { return *this; }
  virtual ~QORBaseUnknown();

  HRESULT QueryInterface(const IID& iid, void** out);
  HRESULT QueryInterface(const char* interfaceName, void** out);
  // Whether a query would succeed, without making an extension.
  bool Offers(const IID& iid);

  unsigned long AddRef() { return ++object_->count_; }
  unsigned long Release();

  // 0: the implementation object. 1: the object whose data this pointer reads.
  QORBaseUnknown* GetImpl(int level = 0) const { return level == 0 ? object_ : data_; }
  int IsEqual(const QORBaseUnknown* other) const;
  int IsNull() const { return object_->null_; }

  QORMetaClass* GetMetaObject();
  const char* IsA();
  int IsA(const char* className);
  virtual int IsAKindOf(const char* name);
  const char* GetLateType();

  // Objects alive in the process. A session ends with as many as it began with.
  static long LiveCount();

protected:
  // Under which type the dictionary knows this implementation object: its class, unless it has a late type.
  virtual host::TypeEntry& DictionaryType();
  // Asked when the dictionary has nothing for the object: an annotation's drawing, a drawing's annotation.
  virtual QORBaseUnknown* Delegate() { return nullptr; }
  virtual QORBaseUnknown* Principal() { return nullptr; }
  void SetNull(bool null) { null_ = null; }

private:
  friend class host::Extensions;
  friend class host::Watch;
  struct Answer;
  Answer FindAnswer(const IID& iid);

  QORBaseUnknown* object_ = this;
  QORBaseUnknown* data_ = this;
  QORBaseUnknown* next_ = nullptr;  // chain of extensions, last made first
  unsigned count_ = 1;
  bool null_ = false;
  bool dying_ = false;
  bool watched_ = false;
};
using IUnknown = QORBaseUnknown;

int QORComCmp(const IUnknown* a, const IUnknown* b);
void* QORSysDynamicCast(QORBaseUnknown* object, const char* className);

namespace host {

// Makes, finds and drops the extensions of an object.
class Extensions {
public:
  // Null while the object is being destroyed, and inside the constructor of that very extension.
  template <class Class>
  static Class* FindOrMake(QORBaseUnknown* object, QORBaseUnknown* read) {
    QORBaseUnknown* found = FindOrMake(object, read, typeid(Class), []() -> QORBaseUnknown* { return new Class; });
    return static_cast<Class*>(dynamic_cast<void*>(found));
  }

  // Destroys the extensions, last made first.
  static void Drop(QORBaseUnknown* object);

private:
  static QORBaseUnknown* FindOrMake(QORBaseUnknown* object, QORBaseUnknown* read, const std::type_info& type,
                                    QORBaseUnknown* (*make)());
};

}  // namespace host
