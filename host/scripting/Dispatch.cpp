/*
 * Keeps the list of scripting interfaces and looks up interfaces and operations in it by name.
 * QOR_SCRIPT lines fill the list through Add during static initialisation; afterwards
 * ScriptValue::Of uses it to decide how a script sees an object.
 */
#include "scripting/Dispatch.h"

#include <algorithm>
#include <deque>

#include "component/Refusal.h"
#include "component/Text.h"

namespace host {
namespace {

// Made on first use, so that Add works whichever file is initialised first, and never destroyed. A
// deque keeps its elements in place when it grows at the end, so pointers from Named and
// AnsweredBy stay valid.
std::deque<ScriptInterface>& AllInterfaces() {
  static auto& interfaces = *new std::deque<ScriptInterface>;
  return interfaces;
}

}  // namespace

ScriptValue ScriptValue::Of(QORBaseUnknown* object, std::string_view interfaceName) {
  if (!object) return {};
  const ScriptInterface* seenAs = ScriptInterface::Named(interfaceName);
  // A known name settles the view; null then makes AnsweredBy return nothing. Otherwise the
  // interface registered first among those the object offers is taken.
  if (const auto answered = ScriptInterface::AnsweredBy(seenAs ? nullptr : object); !answered.empty())
    seenAs = answered.front();
  // The object itself is held: a variable may outlive a document, and the extensions go when that closes.
  return {{QORBaseUnknown_var(object->GetImpl())}, seenAs};
}

bool ScriptInterface::Add(ScriptInterface listed) {
  AllInterfaces().push_back(std::move(listed));
  return true;
}

const ScriptInterface* ScriptInterface::Named(std::string_view name) {
  const auto found = std::ranges::find(AllInterfaces(), name, &ScriptInterface::name);
  return found != AllInterfaces().end() ? &*found : nullptr;
}

std::vector<const ScriptInterface*> ScriptInterface::AnsweredBy(QORBaseUnknown* object) {
  std::vector<const ScriptInterface*> answered;
  for (const ScriptInterface& each : AllInterfaces())
    if (object && object->Offers(each.iid)) answered.push_back(&each);
  return answered;
}

const ScriptOperation* ScriptInterface::Find(std::string_view operation) const {
  const auto found = std::ranges::find(operations, operation, &ScriptOperation::name);
  return found != operations.end() ? &*found : nullptr;
}

void dispatch::RefuseArgument(std::size_t index, const std::string& wanted) {
  // The index counts from 0 and the message from 1, so index 0 reads "argument 1".
  throw Refusal(Concat("wants ", wanted, " as argument ", index + 1));
}

void dispatch::RequireCount(std::size_t given, std::size_t wanted) {
  if (given != wanted)
    throw Refusal(Concat("takes ", wanted, wanted == 1 ? " argument" : " arguments", ", not ", given));
}

}  // namespace host
