#pragma once

// Calls by name. One line lists the operations of a scripting interface:
//
//   QOR_SCRIPT(QORIAText, get_Text, put_Text)
//
// The types of the arguments are read off the C++ operation; a last argument that it writes is the result.

#include <span>

#include "component/Registration.h"
#include "scripting/Values.h"

namespace host {

struct ScriptInterface;

// A value in the hands of a script. An object is seen through one of its interfaces.
struct ScriptValue {
  static ScriptValue Of(QORBaseUnknown* object, std::string_view interfaceName = {});

  QORScriptVariant variant;
  const ScriptInterface* seenAs = nullptr;
};

struct ScriptOperation {
  const char* name;
  // Raises Refusal when the arguments don't fit.
  HRESULT (*call)(QORBaseUnknown* object, std::span<const QORScriptVariant> arguments, ScriptValue& result);
};

struct ScriptInterface {
  static bool Add(ScriptInterface listed);
  // Null when there is none.
  static const ScriptInterface* Named(std::string_view name);
  static std::vector<const ScriptInterface*> AnsweredBy(QORBaseUnknown* object);
  const ScriptOperation* Find(std::string_view operation) const;

  const char* name;
  IID iid;
  std::vector<ScriptOperation> operations;
};

namespace dispatch {

[[noreturn]] void RefuseArgument(std::size_t index, const std::string& wanted);
void RequireCount(std::size_t given, std::size_t wanted);

// Holds one argument for the time of the call, and converts to the type of its parameter.
template <class Parameter>
struct Argument;

template <class Number>
requires std::is_arithmetic_v<Number>
struct Argument<Number> {
  void Read(const QORScriptVariant& given, std::size_t index) {
    if (FAILED(ConvertVariant(given, value))) RefuseArgument(index, "a number, true or false");
  }
  Number Pass() { return static_cast<Number>(value); }
  double value = 0;
};

template <>
struct Argument<const QORScriptString&> {
  void Read(const QORScriptVariant& given, std::size_t index) {
    if (!(text = given.As<QORScriptString>())) RefuseArgument(index, "a text in quotes");
  }
  const QORScriptString& Pass() { return *text; }
  const QORScriptString* text = nullptr;
};

template <>
struct Argument<const QORScriptVariant&> {
  void Read(const QORScriptVariant& given, std::size_t) { variant = &given; }
  const QORScriptVariant& Pass() { return *variant; }
  const QORScriptVariant* variant = nullptr;
};

template <std::derived_from<QORBaseUnknown> Interface>
struct Argument<Interface*> {
  void Read(const QORScriptVariant& given, std::size_t index) {
    if (const auto* any = given.As<QORBaseUnknown_var>()) object = *any;
    if (!object && !given.As<std::monostate>()) RefuseArgument(index, std::string("a ") + Interface::InterfaceName);
  }
  Interface* Pass() { return object; }
  QORHandle<Interface> object;
};

template <class Interface>
struct Argument<Interface**> {
  Interface** Pass() { return &counted; }
  ScriptValue Result() { return ScriptValue::Of(QORHandle<Interface>::Take(counted), Interface::InterfaceName); }
  Interface* counted = nullptr;
};

template <>
struct Argument<QORScriptString*> {
  QORScriptString* Pass() { return &text; }
  ScriptValue Result() { return {{text}}; }
  QORScriptString text;
};

template <>
struct Argument<int*> {
  int* Pass() { return &number; }
  ScriptValue Result() { return {{static_cast<double>(number)}}; }
  int number = 0;
};

template <class Held>
concept IsResult = requires(Held held) {
  held.Result();
};

template <class Interface, class Declaring, class... Parameters>
HRESULT Invoke(Interface& object, HRESULT (Declaring::*operation)(Parameters...),
               std::span<const QORScriptVariant> given, ScriptValue& result) {
  RequireCount(given.size(), (0 + ... + !IsResult<Argument<Parameters>>));
  std::size_t next = 0;
  const auto read = [&]<class Held>(Held& held) {
    if constexpr (!IsResult<Held>) held.Read(given[next], next), ++next;
  };
  const auto keep = [&]<class Held>(Held& held) {
    if constexpr (IsResult<Held>) result = held.Result();
  };
  return [&](Argument<Parameters>... held) {
    (read(held), ...);
    const HRESULT code = (static_cast<Declaring&>(object).*operation)(held.Pass()...);
    (keep(held), ...);
    return code;
  }(Argument<Parameters>()...);
}

template <class Interface, auto Operation>
HRESULT Call(QORBaseUnknown* object, std::span<const QORScriptVariant> arguments, ScriptValue& result) {
  const QORHandle<Interface> asked = object;
  return asked ? Invoke(*asked, Operation, arguments, result) : E_FAIL;
}

}  // namespace dispatch
}  // namespace host

// clang-format off
#define QOR_OPERATION(Interface, unused, Name) {#Name, &::host::dispatch::Call<Interface, &Interface::Name>},
#define QOR_SCRIPT(Interface, ...)                                                      \
  [[maybe_unused]] static const bool Interface##Scripted = ::host::ScriptInterface::Add( \
      {#Interface, Interface::InterfaceId, {QOR_EACH(QOR_OPERATION, Interface, , __VA_ARGS__)}});
// clang-format on
