#pragma once

// One line at the end of a class's source file makes its metaobject, its dictionary entries and its exported creators:
//
//   QOR_CLASS    (Class, Base, interfaces...)          a name for kind tests; the class answers the interfaces
//   QOR_COMMAND  (Class, Base, interfaces...)          the same, and the factory fctCreate<Class> for headers
//   QOR_COMPONENT(Class, interfaces...)                made by name, with QORInstantiateComponent
//   QOR_EXTENSION(Class, "late types", interfaces...)  objects of these types answer the interfaces
//
// A class with `static bool Answers(QORBaseUnknown*)` answers only while that says yes.

#include "component/Components.h"
#include "component/Dictionary.h"

namespace host {

template <class Class>
bool RegisterClass(const char* name, const char* base) {
  const auto downCast = [](QORBaseUnknown* object) -> void* { return dynamic_cast<Class*>(object); };
  return Dictionary::AddClass({name, base, downCast});
}

template <class Class, class Interface>
void* AnswerItself(QORBaseUnknown* object, QORBaseUnknown*) {
  Interface* self = dynamic_cast<Class*>(object);
  if (self) object->AddRef();
  return self;
}

template <class Class, class Interface>
void* AnswerExtended(QORBaseUnknown* object, QORBaseUnknown* read) {
  Interface* extension = Extensions::FindOrMake<Class>(object, read);
  if (extension) object->AddRef();
  return extension;
}

// Enters the interface and those that it derives from.
template <class Class, class Interface, class Served = Interface>
bool FillDictionary(const char* className, const char* lateTypes, void* (*create)(QORBaseUnknown*, QORBaseUnknown*)) {
  static_assert(QORInterfaceType<Served>, "an interface begins with its QOR_INTERFACE line");
  if constexpr (!std::same_as<Served, QORBaseUnknown>) {
    const auto upCast = [](void* made) -> void* { return static_cast<Served*>(static_cast<Interface*>(made)); };
    bool (*answers)(QORBaseUnknown*) = nullptr;
    if constexpr (requires { &Class::Answers; }) answers = &Class::Answers;
    Dictionary::AddEntry(lateTypes, {className, Served::InterfaceId, Served::InterfaceName, create, upCast, answers,
                                     !std::same_as<Served, Interface>});
    FillDictionary<Class, Interface, typename Served::BaseInterface>(className, lateTypes, create);
  }
  return true;
}

// A factory prefers the constructor that takes the header's text, then one that takes the argument as it is.
template <class Class>
Class* Construct([[maybe_unused]] void* argument) {
  if constexpr (std::constructible_from<Class, const QORString*>)
    return new Class(static_cast<const QORString*>(argument));
  else if constexpr (std::constructible_from<Class, void*>)
    return new Class(argument);
  else
    return new Class;
}

// Other libraries hand an edition its object, of the type that the class names `Edited`.
template <class Class>
Class* ConstructFor(void* argument) {
  if constexpr (requires { typename Class::Edited; })
    return new Class(static_cast<typename Class::Edited*>(argument));
  else
    return Construct<Class>(argument);
}

// Answers QORICreateInstance for a component, on the plain object that stands for its name.
template <class Class>
class Maker : public QORICreateInstance {
public:
  HRESULT CreateInstance(void** out) override {
    return out ? GiveValue(out, static_cast<QORBaseUnknown*>(new Class)) : E_FAIL;
  }
};

}  // namespace host

// clang-format off
#define QOR_EXPORT __attribute__((visibility("default")))

#define QOR_AGAIN ()
#define QOR_SCAN(...)  QOR_SCAN1(QOR_SCAN1(QOR_SCAN1(__VA_ARGS__)))
#define QOR_SCAN1(...) QOR_SCAN2(QOR_SCAN2(QOR_SCAN2(__VA_ARGS__)))
#define QOR_SCAN2(...) QOR_SCAN3(QOR_SCAN3(__VA_ARGS__))
#define QOR_SCAN3(...) __VA_ARGS__
#define QOR_EACH(M, C, T, ...) __VA_OPT__(QOR_SCAN(QOR_NEXT(M, C, T, __VA_ARGS__)))
#define QOR_NEXT(M, C, T, I, ...) M(C, T, I) __VA_OPT__(QOR_STEP QOR_AGAIN (M, C, T, __VA_ARGS__))
#define QOR_STEP() QOR_NEXT

#define QOR_ANSWER(How, Answering, Prefix, Class, types, Interface)                                    \
  extern "C" QOR_EXPORT void* Prefix##Interface##Class(QORBaseUnknown* object, QORBaseUnknown* read) { \
    return ::host::How<Answering, Interface>(object, read);                                            \
  }                                                                                                    \
  [[maybe_unused]] static const bool Class##Answers##Interface =                                       \
      ::host::FillDictionary<Answering, Interface>(#Class, types, &Prefix##Interface##Class);
#define QOR_SELF(Class, types, Interface) QOR_ANSWER(AnswerItself, Class, CreateTIE, Class, types, Interface)
#define QOR_TIE(Class, types, Interface)  QOR_ANSWER(AnswerExtended, Class, CreateTIE, Class, types, Interface)
#define QOR_BOA(Class, types, Interface)  QOR_ANSWER(AnswerExtended, Class, CreateBOA, Class, types, Interface)

#define QOR_META(Class, Base) \
  [[maybe_unused]] static const bool Class##Registered = ::host::RegisterClass<Class>(#Class, #Base);

#define QOR_CLASS(Class, Base, ...) \
  QOR_META(Class, Base) QOR_EACH(QOR_SELF, Class, #Class, __VA_ARGS__)
#define QOR_EXTENSION(Class, types, ...) \
  QOR_META(Class, QORBaseUnknown) QOR_EACH(QOR_TIE, Class, types, __VA_ARGS__)
#define QOR_BOA_EXTENSION(Class, types, ...) \
  QOR_META(Class, QORBaseUnknown) QOR_EACH(QOR_BOA, Class, types, __VA_ARGS__)

// The maker answers under the component's own name.
#define QOR_COMPONENT(Class, ...)                            \
  QOR_CLASS(Class, QORBaseUnknown __VA_OPT__(,) __VA_ARGS__) \
  QOR_ANSWER(AnswerExtended, ::host::Maker<Class>, CreateTIE, Class, #Class, QORICreateInstance)

#define QOR_COMMAND(Class, Base, ...)                                                                        \
  QOR_CLASS(Class, Base __VA_OPT__(,) __VA_ARGS__)                                                           \
  extern "C" QOR_EXPORT QORCommand* fctCreate##Class(void* argument) {                                       \
    return ::host::ConstructFor<Class>(argument);                                                            \
  }                                                                                                          \
  [[maybe_unused]] static const bool Class##Made = ::host::Dictionary::AddFactory(                           \
      #Class, [](void* text) -> QORBaseUnknown* { return ::host::Construct<Class>(text); });

// A further name under which queries and element types know an interface.
#define QOR_OTHER_NAME(Name, Interface) \
  [[maybe_unused]] static const bool Name##Known = ::host::Dictionary::AddInterfaceName(#Name, Interface::InterfaceId);
// clang-format on
